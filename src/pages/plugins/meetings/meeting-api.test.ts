/*
 * Runs MeetingApi on the plugin stage and watches the messages it puts on the bus and the requests
 * it makes. The cases cover the passing on of tokens, meetings that close silently, the reload on
 * a new day and the fallback for missing titles. They share startMeetings, which swaps the
 * surroundings before the API starts.
 */
import { TestBed } from '@angular/core/testing';
import { TranslocoService } from '@jsverse/transloco';
import { NEVER, Subject } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { PluginBus } from '../bus/plugin-bus';
import { PLUGIN_CONFIGURATIONS } from '../registry/plugin-context';
import { PluginStage } from '../testing/plugin-stage';
import { MeetingApi } from './meeting-api';

/**
 * The replacements must be in place before stage.start: the configuration is read when MeetingApi
 * is created, and start() subscribes to accessToken$ and logout$.
 */
function startMeetings() {
  const stage = new PluginStage();
  const accessToken$ = new Subject<string>();
  const plugin = {
    meetingHost: 'vossa.com',
    meetingModuleName: 'Online Meeting',
    meetingProtocolAllowedDomains: { primaryList: ['vossa.com'], additionalList: [] },
  };
  const getAccessToken = async () => 'first';
  Object.assign(TestBed.inject(AuthenticationPluginApi), { getAccessToken, accessToken$, logout$: NEVER });
  Object.assign(TestBed.inject(PLUGIN_CONFIGURATIONS), { plenova: { plugin } });
  Object.assign(TestBed.inject(TranslocoService), { getActiveLang: () => 'en-US' });
  return { stage, accessToken$, api: stage.start(MeetingApi) };
}

test('while a meeting is open, each renewed token goes to it once', async () => {
  const { stage, accessToken$, api } = startMeetings();
  // Sends the token twice, so that a missing check for repeats would show as two entries.
  // splice(0) empties the record, which limits each result to the messages since the last look.
  const tokensAfter = (token: string) => {
    for (let check = 0; check < 2; check++) accessToken$.next(token);
    return stage.bus.splice(0).flatMap(({ type, payload }) => (type === 'meeting:auth-token-updated' ? payload : []));
  };

  stage.signIn();
  // No window is open yet, so the token is held back.
  expect(tokensAfter('first')).toEqual([]);
  await api.join('standup');
  // The result is ignored on purpose: 'first' does go out now, because tokens dropped before the
  // join don't count as already sent.
  tokensAfter('first');
  expect(tokensAfter('second')).toEqual(['second']);

  // The id is the full address that the code 'standup' was turned into. Removing this only window
  // stops the tokens.
  TestBed.inject(PluginBus).notify('meeting:did-meeting-left', { meetingId: 'https://vossa.com/standup' });
  expect(tokensAfter('third')).toEqual([]);
});

test('a meeting that may have closed without a word is asked for, and is over with the answer', async () => {
  const { stage, api } = startMeetings();
  const meeting = { meetingId: 'https://vossa.com/standup' };
  await api.join('standup');
  // Still true, because the answer comes from the known windows. The same call sends the check
  // that the next line finds, and only the reply removes the window.
  expect(api.isInMeeting()).toBe(true);
  expect(stage.bus.at(-1)).toEqual({ type: 'meeting:check-meeting', payload: meeting });
  TestBed.inject(PluginBus).notify('meeting:did-meeting-left', meeting);
  expect(api.isInMeeting()).toBe(false);
});

test('the list is loaded again for a new day, also after a night asleep', () => {
  // Fake timers come first, since a timer set with the real clock wouldn't react to
  // advanceTimersByTime.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { stage } = startMeetings();
  stage.signIn();
  stage.answer('/meetings', { items: [] });
  vi.advanceTimersByTime(1000);
  // A second within the same day causes no request, so the one expected below is due to the new
  // day.
  expect(stage.waiting('/meetings')).toHaveLength(0);

  // Moves the clock on by 24 hours without firing the timers in between, as after sleep; the
  // second that follows gives a timer the chance to notice.
  vi.setSystemTime(Date.now() + 24 * 3_600_000);
  vi.advanceTimersByTime(1000);
  expect(stage.waiting('/meetings')).toHaveLength(1);
});

// Missing, null and empty titles must all end as the module's name.
test.each([{}, { title: null }, { title: '' }])(
  'a meeting with %j can be joined, under the name that all have',
  async (given) => {
    const { stage, api } = startMeetings();
    stage.signIn();
    stage.answer('/meetings', { items: [{ url: 'https://vossa.com/standup', startsAt: '', ...given }] });
    const [meeting] = api.meetings.value;
    await api.join(meeting?.url ?? '', meeting?.title);
    expect(stage.bus.at(-1)?.payload).toMatchObject({ title: 'Online Meeting' });
  },
);
