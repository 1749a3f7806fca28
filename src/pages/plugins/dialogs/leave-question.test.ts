import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, test } from 'vitest';
import type { CallState } from '#shared/service-api/records';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { ContactCenterApi } from '../contact-center/contact-center-api';
import { MeetingApi } from '../meetings/meeting-api';
import { amara, PluginStage } from '../testing/plugin-stage';
import { VoicePluginApi } from '../voice/voice-plugin-api';
import { LeaveQuestion } from './leave-question';

test('a call, a meeting and what an agent has begun are work that a session must not end', () => {
  const contactCenter = { hasWork: false };
  TestBed.overrideProvider(ContactCenterApi, { useValue: contactCenter });
  const windows = signal(new Map());
  const isInMeeting = () => windows().size > 0;
  TestBed.overrideProvider(MeetingApi, { useValue: { windows, isInMeeting } });
  const stage = new PluginStage();
  const voice = stage.start(VoicePluginApi);
  stage.start(LeaveQuestion);
  const { isAtWork } = TestBed.inject(AuthenticationPluginApi);
  stage.signIn();
  stage.answer('/calls', { items: [] });
  const followCall = (state: CallState) => {
    const queueCall = { callId: 'offer' };
    stage.events.next({ type: 'call', call: { callID: 'c1', from: amara, state, startedAt: '', queueCall } });
  };

  followCall('ringing');
  expect(isAtWork()).toBe(false);
  followCall('active');
  expect(isAtWork()).toBe(true);
  // The contact center knows better than the phone when it is over.
  voice.yieldQueueCall('offer');
  expect(isAtWork()).toBe(false);
  windows.set(new Map([['standup', 'open']]));
  expect(isAtWork()).toBe(true);
  windows.set(new Map());
  contactCenter.hasWork = true;
  expect(isAtWork()).toBe(true);
});
