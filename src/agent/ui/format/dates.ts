/*
 * Turns Luxon dates into text in the given language, or in the stored one when none is given. One
 * function works from a preset and keeps the clock time that the value carries; the other converts
 * the instant to a named time zone.
 */
import type { DateTime } from 'luxon';
import { getStoredLanguage } from '../../model';

const time = { hour: '2-digit', minute: '2-digit' } as const;
const day = { month: 'short', day: 'numeric' } as const;
const month = { month: 'short', year: 'numeric' } as const;

export const DateFormatPresets = {
  TINY: { MONTHS: { month: 'short' } },
  SHORT: { HOURS: time, DAYS: day, MONTHS: month },
  MED: { HOURS: { month: 'short', day: '2-digit', ...time } },
  LONG: { HOURS: { ...day, ...month, ...time }, DAYS: { ...day, ...month }, MONTHS: month },
} as const;

type Presets = typeof DateFormatPresets;

function localeFor(language?: string): string {
  // An empty string counts as no language too.
  const tag = language || getStoredLanguage();
  return tag === 'en' ? 'en-US' : tag;
}

/** Prints the value's own wall-clock time, whatever the computer's time zone. */
export function formatDateByPreset<Size extends keyof Presets>(
  dateTime: DateTime,
  unit: keyof Presets[Size],
  size: Size,
  language?: string,
): string {
  // Relabelling the zone as UTC with `keepLocalTime` moves the instant but not the digits:
  // 09:30+09:00 still prints as 09:30.
  return dateTime
    .setLocale(localeFor(language))
    .setZone('utc', { keepLocalTime: true })
    .toLocaleString(DateFormatPresets[size][unit] as Intl.DateTimeFormatOptions);
}

export function formatDateInTimeZone(
  dateTime: DateTime,
  language: string | undefined,
  options: Intl.DateTimeFormatOptions,
  timeZone = 'UTC',
): string {
  // The instant is kept and the digits move: 09:30+09:00 prints as 00:30 in UTC. The time zone is
  // spread last, so it overrides one in `options`.
  return dateTime.toJSDate().toLocaleString(localeFor(language), { ...options, timeZone });
}
