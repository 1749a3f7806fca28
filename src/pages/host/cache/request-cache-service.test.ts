/*
 * Checks how long the request cache keeps an answer, what it answers on a failure, and that
 * nothing crosses a sign-out or a clearing. Requests are subjects the test answers by hand, so
 * their timing is exact. The number of entries in stage.requests shows how often the cache really
 * asked, as opposed to sharing an answer.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import { collect, HostStage } from '../../testing/host-stage';
import { RequestCacheService } from './request-cache-service';

function setUp(ttlMs?: number) {
  const stage = new HostStage();
  const cache = TestBed.inject(RequestCacheService);
  cache.initialize();
  stage.signIn();
  // Runs when the cache calls for a new request, not when ask() is called, and so leaves no entry
  // when the answer is shared.
  const request = () => {
    const response = new Subject<unknown>();
    stage.requests.push({ url: '', response });
    return response;
  };
  // Gives an array that fills as values arrive: empty means still waiting. Each call uses the same
  // key, stored item and fallback, so two calls can share a request.
  const ask = () => collect(cache.getOrCreateCachedRequest<unknown>(request, 'key', 'stored', 'fallback', ttlMs));
  return { stage, cache, ask };
}

describe('the request cache', () => {
  it('shares one request and keeps its answer until it expires', () => {
    const { stage, ask } = setUp(1000);
    // Both ask before there is an answer and have to be served by one request.
    const waiting = [ask(), ask()];
    stage.answer('first');
    vi.advanceTimersByTime(999);

    expect([...waiting, ask()]).toEqual([['first'], ['first'], ['first']]);
    expect(stage.requests).toHaveLength(1);
    expect(stage.settingsItems.get('stored')).toBe('first');
    // The step from 999 to 1000 ms reaches the ttl: the next ask() gets nothing at once and adds a
    // second request.
    vi.advanceTimersByTime(1);
    expect(ask()).toEqual([]);
    expect(stage.requests).toHaveLength(2);
  });

  it.each([
    ['kept', 'kept'],
    [undefined, 'fallback'],
  ])('answers a failure with the stored item %s, else the fallback', (stored, expected) => {
    const { stage, ask } = setUp();
    // An item that is present but undefined counts as none, which leads to the fallback.
    stage.settingsItems.set('stored', stored);
    const values = ask();
    stage.requests[0]?.response.error(new Error('500'));

    // The second ask() gets the same value at once, without the stage answering another request.
    expect([values, ask()]).toEqual([[expected], [expected]]);
  });

  it('asks anew after the sign-in for what failed while signed out', () => {
    const { stage, ask } = setUp();
    stage.signOut();
    // The failure is answered with the fallback, but this must not be kept for the user who signs
    // in next.
    const early = ask();
    stage.requests[0]?.response.error(new Error('Nobody is signed in.'));
    stage.signIn();
    const values = ask();
    stage.answer('own');

    expect([early, values]).toEqual([['fallback'], ['own']]);
  });

  it.each(['sign-out', 'clearing'])('keeps nothing of a request that was running at %s', (event) => {
    const { stage, cache, ask } = setUp();
    const former = ask();
    // Both events have to cut the running request off from the cache, though not from the caller
    // who waits for it.
    if (event === 'sign-out') stage.signOut();
    else cache.clear('key');
    stage.signIn();
    const next = ask();
    // The old answer arrives late, while the new request is still open. It must neither be stored
    // nor be given to those who ask now.
    stage.requests[0]?.response.next('former');
    stage.requests[0]?.response.complete();
    const later = ask();

    // The first caller still gets the answer asked for, but the stored item stays unset.
    expect(former).toEqual(['former']);
    expect(stage.settingsItems.has('stored')).toBe(false);
    stage.answer('next');
    expect([next, later]).toEqual([['next'], ['next']]);
    // One request from before the event and one after it: later joined the open request of next
    // instead of starting a third.
    expect(stage.requests).toHaveLength(2);
  });
});
