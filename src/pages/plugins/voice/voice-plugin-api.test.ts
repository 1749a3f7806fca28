/*
 * Runs VoicePluginApi on a PluginStage and checks what reaches the bus and whether the ring
 * sounds. signedIn starts the APIs, signs in and answers the first requests; each test then pushes
 * call events through the stage and reads the outcome.
 */
import { expect, test } from 'vitest';
import type { CallState } from '#shared/service-api/records';
import { ContactsApi } from '../contacts/contacts-api';
import { amara, ownContact, PluginStage } from '../testing/plugin-stage';
import { VoicePluginApi } from './voice-plugin-api';

/**
 * The id stays the same, so that several pushes tell of one call moving on.
 */
const call = (state: CallState) => ({ callID: 'c1', from: amara, state, startedAt: '' });
const [received, answered, ended] = [
  'voice:incoming-call-received',
  'voice:incoming-call-notification-answered',
  'voice:call-ended',
];

/**
 * A null status stays null, since only undefined brings in the default.
 */
function signedIn(status: string | null = 'online') {
  const stage = new PluginStage();
  stage.start(ContactsApi);
  const voice = stage.start(VoicePluginApi);
  stage.signIn();
  stage.answer('/_me', ownContact(status));
  // The list starts out empty, so the first pushed call shows up as a difference and is published
  // as received.
  stage.answer('/calls', { items: [] });
  const { playThrottled, stop } = stage.coreApi.soundService;
  return {
    stage,
    voice,
    push: (state: CallState) => stage.events.next({ type: 'call', call: call(state) }),
    types: () => stage.bus.map(({ type }) => type),
    // Vitest numbers the calls of all mocks in one sequence, so the higher last number came later.
    // A mock that was not called counts as 0: play at 7 and stop at 4 means ringing.
    rings: () => (playThrottled.mock.invocationCallOrder.at(-1) ?? 0) > (stop.mock.invocationCallOrder.at(-1) ?? 0),
  };
}

// A repeated state publishes nothing more, and a call that was not answered here goes from
// received straight to ended.
test.each<[CallState[], string[], boolean]>([
  [['ringing', 'ringing'], [received], true],
  [['ringing', 'active'], [received, answered], false],
  [['ringing', 'active', 'ended'], [received, answered, ended], false],
  [['ringing', 'answered-elsewhere'], [received, ended], false],
  [['ringing', 'missed'], [received, ended], false],
])('a call that goes through %j', (states, expected, isRinging) => {
  const { push, types, rings } = signedIn();
  states.forEach(push);
  expect([types(), rings()]).toEqual([expected, isRinging]);
});

test.each(['inMeeting', 'newer than this application', null])('a call rings in the presence %j', (status) => {
  const { push, rings } = signedIn(status);
  push('ringing');
  expect(rings()).toBe(true);
});

test('a caller who hides the number rings as an unknown one', () => {
  const { stage, rings } = signedIn();
  stage.events.next({ type: 'call', call: { ...call('ringing'), from: undefined } });
  expect(stage.bus).toEqual([
    { type: received, payload: { call: { callID: 'c1', displayName: 'PLUGINS.UNKNOWN', phoneNumber: '' } } },
  ]);
  expect(rings()).toBe(true);
});

// The response to the click comes after the events that already ended the call, so applying it
// must not set the state back to active.
test('a late answer does not revive a call that has ended', () => {
  const { stage, voice, push } = signedIn();
  push('ringing');
  voice.act('answerCall', 'c1');
  push('active');
  push('ended');
  stage.answer('/answer', call('active'));
  expect(voice.calls.value).toEqual([call('ended')]);
});

// No call event tells of the end here. The new list does, and its difference from the old one
// publishes the record and stops the sound.
test('a call that ended while the connection was down stops ringing at the reconnect', () => {
  const { stage, push, types, rings } = signedIn();
  push('ringing');
  stage.events.next({ type: 'ready' });
  stage.answer('/calls', { items: [call('missed')] });
  expect([types(), rings()]).toEqual([[received, ended], false]);
});

test.each<[string, string, (stage: PluginStage) => void]>([
  ['the status "do not disturb"', 'dnd', () => {}],
  ["the system's do-not-disturb", 'online', (stage) => stage.coreApi.desktopState.systemDoNotDisturb$.next(true)],
  ['a sign-out', 'online', (stage) => stage.signOut()],
])('%s silences the ring', (_, status, act) => {
  const { stage, push, rings } = signedIn(status);
  push('ringing');
  act(stage);
  expect(rings()).toBe(false);
});
