/*
 * Formats a number of seconds as units or as a clock. The formatters share `split`, which rounds
 * once to whole seconds before dividing, so the fields of one duration agree with each other and
 * none reads 60. Hours are the largest field and keep growing past 24.
 */
import { createLocalizedStrings, durationUnitStrings } from '../../model';
import { formatNumber } from './numbers';

type Seconds = number | null | undefined;
type Field = 'hours' | 'minutes' | 'seconds';

export type DurationParts = Record<Field, { value: number; unit: string }>;

/** A fraction of a second never counts as none. */
function split(duration: Seconds): Record<Field, number> {
  // Missing, zero and negative durations become 0, while 0.3 becomes 1. Since 3599.6 is rounded to
  // 3600 first, it splits into 1, 0 and 0 and not into 59 minutes and 60 seconds.
  const total = duration && duration > 0 ? Math.max(1, Math.round(duration)) : 0;
  return { hours: Math.floor(total / 3600), minutes: Math.floor(total / 60) % 60, seconds: total % 60 };
}

const twoDigits = (value: number) => String(value).padStart(2, '0');

export function splitDuration(duration: Seconds, language?: string): DurationParts {
  const values = split(duration);
  const units = createLocalizedStrings(durationUnitStrings, language);
  const part = (field: Field) => ({ value: values[field], unit: units[field] });
  return { hours: part('hours'), minutes: part('minutes'), seconds: part('seconds') };
}

/** "1h 2m 3s". Without `full`, zeros at the end are left out. */
export function formatDurationUnits(duration: Seconds, language?: string, full = false): string {
  if (duration === undefined || duration === null) return '';
  if (duration < 0) return '0';
  const { hours, minutes, seconds } = splitDuration(duration, language);
  // Seconds stay when nothing else would be shown, so 0 reads "0s".
  const hasSeconds = full || seconds.value > 0 || hours.value + minutes.value === 0;
  // Zero minutes are kept between hours and seconds: 3605 reads "1h 0m 5s", but 3600 just "1h".
  const hasMinutes = minutes.value > 0 || (hours.value > 0 && hasSeconds);
  // Full text also leaves the hours ungrouped, "1250h" against "1,250h".
  const parts = [
    hours.value > 0 && `${full ? hours.value : formatNumber(hours.value, language)}${hours.unit}`,
    hasMinutes && `${minutes.value}${minutes.unit}`,
    hasSeconds && `${seconds.value}${seconds.unit}`,
  ];
  return parts.filter(Boolean).join(' ');
}

/** "01:05" or "01:02:05"; `short` drops the leading zero. A clock reads the same in every language. */
export function formatClock(duration: Seconds, _language?: string, short = false): string {
  const { hours, minutes, seconds } = split(duration);
  const fields = hours > 0 ? [hours, minutes, seconds] : [minutes, seconds];
  // Only the first field can lose its zero, so 65 reads "1:05" and 3605 reads "1:00:05".
  return fields.map((value, index) => (short && index === 0 ? value : twoDigits(value))).join(':');
}

/** "00:01:05". */
export function formatDuration(duration: number): string {
  const { hours, minutes, seconds } = split(duration);
  return [hours, minutes, seconds].map(twoDigits).join(':');
}
