/*
 * Does date arithmetic in the browser's own zone, on Date objects or ISO texts. A text without an
 * offset is taken as local time, except by fromUtcTimestamp(), so backend timestamps have to go
 * through that one first.
 */
import { DateTime, type DurationLike } from 'luxon';

type DateOrIso = Date | string;

function toDateTime(date: DateOrIso): DateTime {
  return typeof date === 'string' ? DateTime.fromISO(date) : DateTime.fromJSDate(date);
}

export function isToday(date: DateOrIso): boolean {
  return toDateTime(date).hasSame(DateTime.now(), 'day');
}

export function isTodayOrPast(date: DateOrIso | null | undefined): boolean {
  // Both sides are rounded down to the day, so a time later today still counts. Null, undefined
  // and an empty text give false.
  return !!date && toDateTime(date).startOf('day') <= DateTime.now().startOf('day');
}

export function startOfToday(): Date {
  return DateTime.now().startOf('day').toJSDate();
}

export function startOfTomorrow(): Date {
  // Adds a calendar day, not 24 hours, so it still lands on midnight when the clocks change.
  return addToDate(startOfToday(), { days: 1 });
}

export function addToDate(date: DateOrIso, duration: DurationLike): Date {
  return toDateTime(date).plus(duration).toJSDate();
}

/** The backend leaves the zone out of its timestamps. */
export function fromUtcTimestamp(timestamp: string): DateTime {
  return DateTime.fromISO(timestamp, { zone: 'utc' });
}

export function localNowAsText(): string {
  return DateTime.local().toISO();
}
