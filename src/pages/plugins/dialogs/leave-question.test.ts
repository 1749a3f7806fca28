/*
 * Checks two things that LeaveQuestion sets up in start(): the isAtWork test it gives to the
 * authentication, and its reaction to a refused hang-up. Both tests replace the contact center and
 * the meetings with small fakes before anything is injected, then drive the real voice plugin
 * through the stage.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, test, vi } from 'vitest';
import type { Call, CallState } from '#shared/service-api/records';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { type FailureReason, SignInFailure } from '../authentication/sign-in-failure';
import { ContactCenterApi } from '../contact-center/contact-center-api';
import { MeetingApi } from '../meetings/meeting-api';
import { amara, PluginStage } from '../testing/plugin-stage';
import { type CallAction, VoicePluginApi } from '../voice/voice-plugin-api';
import { LeaveQuestion } from './leave-question';

test('a call, a meeting and what an agent has begun are work that a session must not end', () => {
  // The test changes this object later on. The provider hands out the same object, so
  // LeaveQuestion sees the new phase and hasWork at its next look.
  const contactCenter = { hasWork: false, phase: () => 'left' };
  TestBed.overrideProvider(ContactCenterApi, { useValue: contactCenter });
  // Has to be a real signal, because LeaveQuestion turns it into an observable.
  const windows = signal(new Map());
  const isInMeeting = () => windows().size > 0;
  TestBed.overrideProvider(MeetingApi, { useValue: { windows, isInMeeting } });
  const stage = new PluginStage();
  const voice = stage.start(VoicePluginApi);
  stage.start(LeaveQuestion);
  // Taken only after LeaveQuestion has started, since start() replaces isAtWork; an earlier
  // reference would still be the function from before.
  const { isAtWork } = TestBed.inject(AuthenticationPluginApi);
  stage.signIn();
  stage.answer('/calls', { items: [] });
  const followCall = (callID: string, state: CallState, queueCall?: Call['queueCall']) =>
    stage.events.next({ type: 'call', call: { callID, from: amara, state, startedAt: '', queueCall } });

  followCall('c1', 'ringing');
  // A ringing call is not work yet; it becomes so once it is active.
  expect(isAtWork()).toBe(false);
  followCall('c1', 'active');
  expect(isAtWork()).toBe(true);
  followCall('c1', 'ended');
  // With c1 ended, only this queue's call is left. It counts as work because the phase is 'left'
  // and not 'running'.
  followCall('c2', 'active', { callId: 'offer' });
  expect(isAtWork()).toBe(true);
  // The contact center knows better than the phone when it is over, also while the next caller rings.
  contactCenter.phase = () => 'running';
  voice.yieldQueueCall('next offer');
  // While the phase is 'running', calls with a queueCall are filtered out and hasWork alone speaks
  // for them; it is still false here.
  expect(isAtWork()).toBe(false);
  windows.set(new Map([['standup', 'open']]));
  expect(isAtWork()).toBe(true);
  windows.set(new Map());
  contactCenter.hasWork = true;
  expect(isAtWork()).toBe(true);
});

// Just the first row ends the session: hanging up, refused as expired, with leave to go. Each
// other row changes one of these conditions and expects no call of fail.
test.each<{ action: CallAction; path: string; reason: FailureReason; mayLeave: boolean; ends: number }>([
  { action: 'hangUpCall', path: '/hang-up', reason: 'expired', mayLeave: true, ends: 1 },
  { action: 'hangUpCall', path: '/hang-up', reason: 'expired', mayLeave: false, ends: 0 },
  { action: 'hangUpCall', path: '/hang-up', reason: 'unavailable', mayLeave: true, ends: 0 },
  { action: 'declineCall', path: '/decline', reason: 'expired', mayLeave: true, ends: 0 },
])('$action, failed as $reason, ends $ends sessions of an agent who may leave the work: $mayLeave', async (press) => {
  TestBed.overrideProvider(ContactCenterApi, { useValue: { mayLeave: async () => press.mayLeave } });
  TestBed.overrideProvider(MeetingApi, { useValue: { windows: signal(new Map()) } });
  const stage = new PluginStage();
  const voice = stage.start(VoicePluginApi);
  const fail = vi.fn();
  // The spy stands in for the real fail, so that the sessions it would end can be counted.
  Object.assign(TestBed.inject(AuthenticationPluginApi), { fail });
  stage.start(LeaveQuestion);
  stage.signIn();
  voice.act(press.action, 'c1');
  stage.answer(press.path, new SignInFailure(press.reason, ''));
  // The handler awaits the contact center's answer before it calls fail. Without this turn of the
  // microtask queue the count would be read too early, and the rows that expect 0 would prove
  // nothing.
  await Promise.resolve();
  expect(fail).toHaveBeenCalledTimes(press.ends);
});
