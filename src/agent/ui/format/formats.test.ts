/*
 * Checks the duration and date formatters against fixed texts. The durations share one table, so
 * that a single input shows how rounding, omitted zeros and padding differ between the formats.
 * The dates pass their language explicitly and don't depend on the stored one.
 */
import { DateTime } from 'luxon';
import { expect, test } from 'vitest';
import { formatDateByPreset, formatDateInTimeZone } from './dates';
import { formatClock, formatDuration, formatDurationUnits } from './durations';

// The fractions sit just below a boundary: 59.6 must carry into a minute and 3599.6 into an hour.
// The last row is 1,250 hours, enough to show digit grouping.
test.each([
  [undefined, '', '', '00:00', '0:00'],
  [-5, '0', '0', '00:00', '0:00'],
  [0, '0s', '0s', '00:00', '0:00'],
  [0.3, '1s', '1s', '00:01', '0:01'],
  [59.6, '1m', '1m 0s', '01:00', '1:00'],
  [65, '1m 5s', '1m 5s', '01:05', '1:05'],
  [3599.6, '1h', '1h 0m 0s', '01:00:00', '1:00:00'],
  [3605, '1h 0m 5s', '1h 0m 5s', '01:00:05', '1:00:05'],
  [3660, '1h 1m', '1h 1m 0s', '01:01:00', '1:01:00'],
  [4_500_000, '1,250h', '1250h 0m 0s', '1250:00:00', '1250:00:00'],
])('%s seconds read "%s", in full "%s", as a clock "%s" and "%s"', (seconds, units, full, clock, short) => {
  expect(formatDurationUnits(seconds, 'en')).toBe(units);
  expect(formatDurationUnits(seconds, 'en', true)).toBe(full);
  expect(formatClock(seconds, 'en')).toBe(clock);
  expect(formatClock(seconds, 'en', true)).toBe(short);
});

test('a duration has the units of its language, and all digits of its hours', () => {
  expect(formatDurationUnits(3725, 'ja')).toBe('1時間 2分 5秒');
  expect(formatDurationUnits(4_500_000, 'de')).toMatch(/^1\.250/);
  // 86,399.5 rounds up to a full day and must read 24:00:00, without wrapping to zero. 360,000
  // needs three digits for its hours.
  expect([65, 86_399.5, 360_000].map(formatDuration)).toEqual(['00:01:05', '24:00:00', '100:00:00']);
});

test('a preset prints the wall-clock time of the value, a time zone its own', () => {
  // `setZone` keeps the +09:00 of the text; otherwise Luxon would convert the value to the
  // computer's zone and the wall-clock time would depend on the machine.
  const morning = DateTime.fromISO('2026-03-04T09:30:00+09:00', { setZone: true });
  expect(formatDateByPreset(morning, 'HOURS', 'SHORT', 'de')).toBe('09:30');
  expect(formatDateByPreset(morning, 'DAYS', 'LONG', 'en')).toBe('Mar 4, 2026');
  // 09:30 at +09:00 is 00:30 in UTC, the default zone, and 01:30 in Berlin, which is an hour ahead
  // in early March.
  expect(formatDateInTimeZone(morning, 'de', { timeStyle: 'short' })).toBe('00:30');
  expect(formatDateInTimeZone(morning, 'de', { timeStyle: 'short' }, 'Europe/Berlin')).toBe('01:30');
});
