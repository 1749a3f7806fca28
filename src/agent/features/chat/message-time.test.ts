/*
 * Checks the time shown to an agent in Tokyo, nine hours ahead of UTC, while it is 19:00 there on
 * 5 March.
 */
import { Settings } from 'luxon';
import { expect, onTestFinished, test } from 'vitest';
import { formatMessageTime } from './message-time';

// 09:00+02:00 is 07:00 UTC, thus 16:00 in Tokyo. 16:00 UTC on the 4th is already 01:00 on the 5th
// there, so no day is named; 14:00 UTC is still the 4th.
test.each([
  ['a live line keeps its instant', '2026-03-05T09:00:00+02:00', false, '16:00'],
  ['a time without a zone is UTC', '2026-03-05T09:00:00', false, '18:00'],
  ['a history’s time is UTC whatever it says', '2026-03-05T09:00:00+02:00', true, '18:00'],
  ['it is today by the local day', '2026-03-04T16:00:00', true, '01:00'],
  ['another day is named', '2026-03-04T14:00:00', true, '04 Mar, 23:00'],
  ['nonsense shows nothing', 'soon', true, ''],
])('%s', (_name, timestamp, isHistorical, shown) => {
  // These settings hold for all of luxon, so they are put back even when the case fails.
  const { now, defaultZone } = Settings;
  onTestFinished(() => void Object.assign(Settings, { now, defaultZone }));
  Object.assign(Settings, { now: () => Date.parse('2026-03-05T10:00:00Z'), defaultZone: 'Asia/Tokyo' });
  expect(formatMessageTime(timestamp, 'en-GB', isHistorical)).toBe(shown);
});
