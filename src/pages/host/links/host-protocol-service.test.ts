/*
 * Drives HostProtocolService with the real router, storage and navigation services, while the main
 * process is played by the stage's bridge. setUp fills the storage, starts the services, signs in
 * and begins handling, in that order. A test then pushes protocol events through receive and looks
 * at the address the router ends on, at what is stored, or at what was logged. An event without a
 * prefix belongs to no plugin and so sets off the redirect that follows sign-in.
 */
import { provideLocationMocks } from '@angular/common/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { BehaviorSubject, type Observable, of, throwError } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import { HostStage } from '../../testing/host-stage';
import { AppLoadingStateService } from '../core-api/app-loading-state-service';
import { LastRouteService } from '../navigation/last-route-service';
import { LocationService } from '../navigation/location-service';
import { StorageService } from '../storage/storage-service';
import { HostProtocolService } from './host-protocol-service';

/**
 * A route without a component; open is the answer of its guard, so false makes a page that exists
 * but refuses entry.
 */
const page = (path: string, open = true) => ({ path, children: [], canActivate: [() => open] });
/**
 * Covers the ways a stored route can fail: main/shut is refused by its guard, main/broken cannot
 * load its chunk, and an unknown path such as main/gone falls through to loading.
 */
const routes = [
  ...['loading', 'authentication', 'main/chat', 'main/chat/:id'].map((path) => page(path)),
  page('main/shut', false),
  { path: 'main/broken', loadChildren: () => Promise.reject(new Error('No such chunk')) },
  { path: '**', redirectTo: 'loading' },
];
/**
 * Moves the fake clock on by 10 ms and lets pending promises run, which navigation needs to
 * finish.
 */
const settle = () => vi.advanceTimersByTimeAsync(10);

/**
 * The default plugin answers false, meaning not handled, so the redirect still gets its turn.
 */
function setUp(stored: Record<string, unknown> = {}, handlePayload = (_: string): Observable<boolean> => of(false)) {
  const stage = new HostStage(provideRouter(routes), provideLocationMocks());
  const router = TestBed.inject(Router);
  const links = TestBed.inject(HostProtocolService);
  // Stored before the navigation services start, as if left behind by an earlier session.
  for (const [key, value] of Object.entries(stored)) TestBed.inject(StorageService).set(key, value);
  TestBed.inject(LocationService).initialize(router);
  TestBed.inject(LastRouteService).initialize();
  links.registerProtocols([{ prefix: 'orvane', handlePayload }]);
  stage.signIn();
  links.startHandlingProtocolEvents();
  const receive = (prefix = '', payload = '') => {
    stage.bridge.push('app:new-protocol-event', { prefix, payload });
    return settle();
  };
  return { stage, router, links, receive };
}

describe('after sign-in', () => {
  // An initial route beats the last route, and a route that is unusable or cannot be reached gives
  // way to /main/chat. Escapes and queries survive, as in a%20b?tab=files.
  it.each([
    [{}, '/main/chat'],
    [{ appLastRoute: '/main/chat/last' }, '/main/chat/last'],
    [{ appLastRoute: '/main/chat/last', appInitialRoute: '/main/chat/asked' }, '/main/chat/asked'],
    [{ appLastRoute: '/main/chat/a%20b?tab=files' }, '/main/chat/a%20b?tab=files'],
    [{ appLastRoute: '/main/shut' }, '/main/chat'],
    [{ appLastRoute: '/main/broken' }, '/main/chat'],
    [{ appLastRoute: '/main/gone' }, '/main/chat'],
    [{ appLastRoute: 7, appInitialRoute: '/' }, '/main/chat'],
  ])('%j leads to %s', async (stored, url) => {
    const { router, receive } = setUp(stored);
    await receive();

    expect(router.url).toBe(url);
    // Nothing else may remain: the initial route is used up, and the last route now holds the page
    // that was reached.
    expect({ ...localStorage }).toEqual({ appLastRoute: JSON.stringify(url) });
  });

  it('a page asked for too early waits at the loading page until the plugins are ready', async () => {
    const { router, receive } = setUp();
    const ready = new BehaviorSubject(false);
    // Stands for a plugin that is still loading; the asked page must stay out of reach until this
    // turns true.
    TestBed.inject(AppLoadingStateService).registerWaiting(ready);
    void router.navigateByUrl('/main/chat/asked');
    await settle();
    await receive();
    expect(router.url).toBe('/loading');
    ready.next(true);
    await settle();
    expect(router.url).toBe('/main/chat/asked');
  });

  it('the redirect happens once, and for the next account without the routes of the former', async () => {
    const { stage, router, links, receive } = setUp({ appLastRoute: '/main/chat/former' });
    await receive();
    await router.navigateByUrl('/authentication');
    // The second event must not move the user off this page, since the one redirect has been
    // spent.
    await receive();
    expect(router.url).toBe('/authentication');

    // Left by the former account just before it signs out; the next account must land on
    // /main/chat regardless.
    TestBed.inject(StorageService).set('appInitialRoute', '/main/chat/former');
    stage.signOut();
    // Stopping is what allows the redirect again for the next sign-in.
    links.stopHandlingProtocolEvents();
    stage.signIn();
    links.startHandlingProtocolEvents();
    await receive();
    expect(router.url).toBe('/main/chat');
  });
});

describe('links', () => {
  it('lead to their place, also as the first page of the window', async () => {
    const { router, receive } = setUp({ appLastRoute: '/main/chat/last' }, (payload) => {
      void TestBed.inject(LocationService).navigateToPluginUrl('chat', payload);
      // The answer true ends the handling, so the stored /main/chat/last is not visited even
      // though this is the first event.
      return of(true);
    });
    await receive('orvane', 'linked');
    expect(router.url).toBe('/main/chat/linked');
  });

  it('survive a failing plugin, and leave no query or fragment in the log', async () => {
    // The error quotes the payload on purpose, so that logging its message would give the secret
    // away.
    const handlePayload = vi.fn((payload: string) => throwError(() => new Error(`Cannot open ${payload}`)));
    const { stage, router, receive } = setUp({ appLastRoute: '/main/gone?code=SECRET' }, handlePayload);
    await receive('orvane', 'chat?code=SECRET');
    await receive('orvane', 'chat#SECRET');

    // The first failing link still leads on to the redirect, whose stored target does not exist
    // and so ends at the default page.
    expect(router.url).toBe('/main/chat');
    expect(handlePayload.mock.calls).toEqual([['chat?code=SECRET'], ['chat#SECRET']]);
    const calls = Object.values(stage.bridge.logger).flatMap((spy) => spy.mock.calls);
    // An Error turns into {} in plain JSON, which would hide a leaked message; the replacer writes
    // the message out.
    const log = JSON.stringify(calls, (_key, value) => (value instanceof Error ? value.message : value));
    // Shows that logging did take place, so the next check does not pass merely on an empty log.
    expect(log).toContain('New protocol event');
    expect(log).not.toContain('SECRET');
  });

  it('are custom with a registered scheme and something after it', () => {
    const { stage, links } = setUp();
    // Rejected are links with nothing behind the scheme, with a second colon, without a colon, or
    // with an unregistered scheme.
    const candidates = ['orvane:chat', 'orvane://chat', 'orvane:', 'orvane://', 'orvane:a:b', 'orvane', 'other:chat'];

    expect(candidates.filter((link) => links.isCustomLink(link))).toEqual(['orvane:chat', 'orvane://chat']);
    expect(() => links.registerProtocols([{ prefix: 'orvane', handlePayload: () => of(true) }])).toThrow(
      'Protocol orvane has already registered.',
    );
    // Just the registration from setUp was sent, because the duplicate throws before the proxy is
    // called.
    expect(stage.bridge.sentOn('app:register-protocol')).toEqual([[['orvane']]]);
  });
});
