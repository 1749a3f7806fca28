import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { EMPTY } from 'rxjs';
import { expect, test, vi } from 'vitest';
import type { CallState } from '#shared/service-api/records';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { ContactCenterApi } from '../contact-center/contact-center-api';
import { MeetingApi } from '../meetings/meeting-api';
import { amara, PluginStage } from '../testing/plugin-stage';
import { VoicePluginApi } from '../voice/voice-plugin-api';
import { LeaveQuestion } from './leave-question';

test('a session that the provider has ended goes on during a call, a meeting and the work of an agent', () => {
  const contactCenter = { hasWork: false };
  TestBed.overrideProvider(ContactCenterApi, { useValue: contactCenter });
  const windows = signal(new Map());
  TestBed.overrideProvider(MeetingApi, { useValue: { windows } });
  const stage = new PluginStage();
  const checkAccessToken = vi.fn((_mayEnd: () => boolean) => EMPTY);
  Object.assign(TestBed.inject(AuthenticationPluginApi), { checkAccessToken });
  stage.start(VoicePluginApi);
  stage.start(LeaveQuestion);
  stage.signIn();
  stage.answer('/calls', { items: [] });
  const mayEnd = () => checkAccessToken.mock.calls[0]?.[0]();
  const followCall = (state: CallState) =>
    stage.events.next({ type: 'call', call: { callID: 'c1', from: amara, state, startedAt: '' } });

  followCall('ringing');
  expect(mayEnd()).toBe(true);
  followCall('active');
  expect(mayEnd()).toBe(false);
  followCall('ended');
  expect(mayEnd()).toBe(true);
  windows.set(new Map([['standup', 'open']]));
  expect(mayEnd()).toBe(false);
  windows.set(new Map());
  contactCenter.hasWork = true;
  expect(mayEnd()).toBe(false);
});
