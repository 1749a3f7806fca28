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

test('nobody looks for the end of a session that would end a call, or the work of an agent', () => {
  const contactCenter = { hasWork: false };
  TestBed.overrideProvider(ContactCenterApi, { useValue: contactCenter });
  TestBed.overrideProvider(MeetingApi, { useValue: { windows: signal(new Map()) } });
  const stage = new PluginStage();
  const checkAccessToken = vi.fn((_isWanted: () => boolean) => EMPTY);
  Object.assign(TestBed.inject(AuthenticationPluginApi), { checkAccessToken });
  stage.start(VoicePluginApi);
  stage.start(LeaveQuestion);
  stage.signIn();
  stage.answer('/calls', { items: [] });
  const isLookedFor = () => checkAccessToken.mock.calls[0]?.[0]();
  const followCall = (state: CallState) =>
    stage.events.next({ type: 'call', call: { callID: 'c1', from: amara, state, startedAt: '' } });

  followCall('ringing');
  expect(isLookedFor()).toBe(true);
  followCall('active');
  expect(isLookedFor()).toBe(false);
  followCall('ended');
  expect(isLookedFor()).toBe(true);
  contactCenter.hasWork = true;
  expect(isLookedFor()).toBe(false);
});
