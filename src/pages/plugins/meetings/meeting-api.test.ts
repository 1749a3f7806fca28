import { TestBed } from '@angular/core/testing';
import { TranslocoService } from '@jsverse/transloco';
import { NEVER } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { PluginBus } from '../bus/plugin-bus';
import { PLUGIN_CONFIGURATIONS } from '../registry/plugin-context';
import { PluginStage } from '../testing/plugin-stage';
import { MeetingApi } from './meeting-api';

afterEach(() => void vi.useRealTimers());

test('while a meeting is open, each renewed token goes to it once, also after a renewal has failed', async () => {
  vi.useFakeTimers();
  const stage = new PluginStage();
  const getAccessToken = vi.fn(async () => 'first');
  const plugin = {
    meetingHost: 'vossa.com',
    meetingProtocolAllowedDomains: { primaryList: ['vossa.com'], additionalList: [] },
  };
  Object.assign(TestBed.inject(AuthenticationPluginApi), { getAccessToken, logout$: NEVER });
  Object.assign(TestBed.inject(PLUGIN_CONFIGURATIONS), { plenova: { plugin } });
  Object.assign(TestBed.inject(TranslocoService), { getActiveLang: () => 'en-US' });
  const api = stage.start(MeetingApi);
  const tokensAfterAMinute = async () => {
    await vi.advanceTimersByTimeAsync(60_000);
    return stage.bus.splice(0).flatMap(({ type, payload }) => (type === 'meeting:auth-token-updated' ? payload : []));
  };

  stage.signIn();
  expect(await tokensAfterAMinute()).toEqual([]);
  await api.join('standup');
  await tokensAfterAMinute();
  getAccessToken.mockRejectedValueOnce(new Error('offline')).mockResolvedValue('second');
  expect(await tokensAfterAMinute()).toEqual(['second']);

  TestBed.inject(PluginBus).notify('meeting:did-meeting-left', { meetingId: 'https://vossa.com/standup' });
  getAccessToken.mockResolvedValue('third');
  expect(await tokensAfterAMinute()).toEqual([]);
});
