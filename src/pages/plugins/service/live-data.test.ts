/*
 * Tests the loading, retrying and replaying of live data through the voicemails plugin, its list
 * being one such source. The stage stands in for the service: a test signs in, answers the waiting
 * request by its path, and sends events as the hub would. Time is faked, so pauses and timeouts
 * pass without waiting.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { amara, collect, PluginStage } from '../testing/plugin-stage';
import { VoicemailsPluginApi } from '../voicemails/voicemails-plugin-api';

const voicemail = (id: string) => ({
  id,
  from: amara,
  receivedAt: '',
  durationSeconds: 1,
  transcript: '',
  isRead: false,
});

/**
 * Collects from before the sign-in on. `shown` flattens the latest state into its status followed
 * by the ids, as in `['ready', 'b', 'a']`.
 */
function signedIn() {
  const stage = new PluginStage();
  const states = collect(stage.start(VoicemailsPluginApi).voicemails.state$);
  stage.signIn();
  return { stage, shown: () => [states.at(-1)?.status, ...(states.at(-1)?.value ?? []).map(({ id }) => id)] };
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test.each([
  ['a failure', new Error('500')],
  ['an answer without a list', { greeting: 'from a proxy' }],
  ['an empty answer', null],
])('recovers by itself after %s', (_, answer) => {
  const { stage, shown } = signedIn();
  stage.answer('/voicemails', answer);
  expect(shown()).toEqual(['failed']);

  // Long enough for the first pause between attempts; only then is there a new request to answer.
  vi.advanceTimersByTime(1000);
  stage.answer('/voicemails', { items: [voicemail('a')] });
  expect(shown()).toEqual(['ready', 'a']);
});

test('gives up waiting for an answer that never comes', () => {
  const { shown } = signedIn();
  // Exactly the time after which the service client gives up a request.
  vi.advanceTimersByTime(15_000);
  expect(shown()).toEqual(['failed']);
});

test('keeps an event that overtook the answer, once', () => {
  const { stage, shown } = signedIn();
  for (const id of ['a', 'b']) stage.events.next({ type: 'voicemail', voicemail: voicemail(id) });
  stage.answer('/voicemails', { items: [voicemail('a')] });
  // Both events are replayed on the loaded `[a]`: `a` replaces itself, and `b` is put in front.
  expect(shown()).toEqual(['ready', 'b', 'a']);
});

test('loads again after a reconnect, and keeps the old list while that fails', () => {
  const { stage, shown } = signedIn();
  stage.answer('/voicemails', { items: [voicemail('a')] });
  // The hub's sign of a new connection, which starts another request while the list stays.
  stage.events.next({ type: 'ready' });
  stage.answer('/voicemails', new Error('500'));
  expect(shown()).toEqual(['failed', 'a']);
});

test('a sign-out empties the list, clears the count and abandons the running request', () => {
  const { stage, shown } = signedIn();
  stage.answer('/voicemails', { items: [voicemail('a')] });
  stage.events.next({ type: 'ready' });
  stage.signOut();
  expect(shown()).toEqual(['loading']);
  expect(stage.waiting('/voicemails')).toEqual([]);
  // One unread voicemail after the load, none after the sign-out.
  expect(stage.bus.map(({ payload }) => payload)).toEqual([1, 0]);
});
