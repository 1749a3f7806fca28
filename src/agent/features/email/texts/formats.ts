/*
 * Turns dates and byte counts into short display texts, with corrections for some locales.
 */
import type { EmailTexts } from './en';

export function formatEmailDate(
  date: Date | string | number | null | undefined,
  { locale, format }: { locale: string; format: Intl.DateTimeFormatOptions },
): string {
  // `new Date(null)` would be 1970, so an empty value, 0 included, becomes an invalid date and
  // yields an empty text.
  const time = new Date(date || Number.NaN);
  if (Number.isNaN(time.getTime())) return '';
  const hasBareMonth = locale === 'it' && format.month === 'numeric';
  const text = new Intl.DateTimeFormat(locale === 'fr' ? 'fr-CA' : locale, format)
    .formatToParts(time)
    .map(({ type, value }) => (type === 'month' && hasBareMonth ? Number(value) : value))
    .join('');
  return (locale === 'nl' ? text.replaceAll(',', '') : text).replaceAll('\u202f', ' ');
}

const units = ['B', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB'] as const;

export function formatFileSize(bytes: number, symbols: EmailTexts['FileSize']): string {
  // Below 1000 the logarithm is skipped, as 0 would give -Infinity. 1500 gives 3.18 / 3, rounded
  // down to 1: 1.5 KB.
  const exponent = bytes < 1000 ? 0 : Math.floor(Math.log10(bytes) / 3);
  return `${Number((bytes / 1000 ** exponent).toFixed(1))} ${symbols[units[exponent] ?? 'YB']}`;
}
