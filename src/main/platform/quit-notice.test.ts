/*
 * Checks how long QuitNotice holds up a quit, both for the user's consent and for the host's last
 * work. Fake timers start at 0, so Date.now() at the moment a promise resolves is the time waited
 * in milliseconds. The host is played by a Subject for its messages and a mock for what it is
 * told.
 */
import { Subject } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { hostPageLeft } from '#shared/channels/names';
import type { AppNotification } from '#shared/channels/types';
import { channels } from '../messaging/channels';
import { QuitNotice } from './quit-notice';

vi.mock('#shell', () => import('../testing/fake-shell'));

const wanted = (payload: boolean) => ({ type: 'app:quit-notice-wanted', payload });

afterEach(() => vi.useRealTimers());

function startNotice() {
  vi.useFakeTimers({ now: 0 });
  const notification$ = new Subject<AppNotification>();
  const notify = vi.fn();
  const notice = new QuitNotice({ notification$, notify });
  notice.initialize();
  return { notification$, notify, notice };
}

// Answers are pairs of time and payload. The false at 10 stops the 3000 ms limit for a hanging
// page, so only the true at 60000 gives consent.
test.each([
  ['has nothing to lose', [[10, true]], 10],
  [
    'asks the user',
    [
      [10, false],
      [60_000, true],
    ],
    60_000,
  ],
  ['hangs', [], 3000],
] as const)('a host that %s lets the user quit when it should', async (_name, answers, quitsAt) => {
  const { notification$, notice } = startNotice();
  notification$.next(wanted(true));
  for (const [at, payload] of answers) setTimeout(() => notification$.next({ type: 'app:quit-answer', payload }), at);
  const consented = notice.consent().then(() => Date.now());
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await consented).toBe(quitsAt);
});

test.each<[string, (AppNotification | 'left')[], number | undefined, number]>([
  ['a host that never asked', [], undefined, 0],
  ['a host that has been loaded anew', [wanted(true), 'left'], undefined, 0],
  ['a host that is done soon', [wanted(true)], 40, 40],
  ['a host that never answers', [wanted(true)], undefined, 500],
])('the quit waits for %s only as long as needed', async (_name, steps, doneAfter, waited) => {
  const { notification$, notify, notice } = startNotice();
  for (const step of steps) {
    if (step === 'left') channels.emit(hostPageLeft);
    else notification$.next(step);
  }
  // The host withdraws its wish after 40 ms in one case; where it stays silent, the limit of 500
  // ms decides.
  if (doneAfter) setTimeout(() => notification$.next(wanted(false)), doneAfter);

  const over = notice.give().then(() => Date.now());
  await vi.advanceTimersByTimeAsync(1000);

  expect(await over).toBe(waited);
  // A host that needs no time isn't notified either.
  expect(notify.mock.calls).toEqual(waited > 0 ? [['app:quit-notice']] : []);
});
