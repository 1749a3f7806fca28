/*
 * Pins the exact texts of dates and file sizes, including the locales whose standard format is
 * adjusted.
 */
import { expect, test } from 'vitest';
import { emailBaseStrings } from './en';
import { formatEmailDate, formatFileSize } from './formats';

/**
 * Months count from 0, so this is 7 March, in local time like the expected hours.
 */
const date = new Date(2026, 2, 7, 15, 4);

test.each([
  ['it', { day: 'numeric', month: 'numeric', year: 'numeric' }, '07/3/2026'],
  ['fr', { day: '2-digit', month: '2-digit', year: 'numeric' }, '2026-03-07'],
  ['nl', { month: 'numeric', day: 'numeric', hour: 'numeric', minute: '2-digit' }, '7-3 15:04'],
  ['en', { hour: 'numeric', minute: '2-digit' }, '3:04 PM'],
] as const)('a date in %s', (locale, format, text) => {
  expect(formatEmailDate(date, { locale, format })).toBe(text);
});

test.each([undefined, '', 'no date'])('%j is no date', (given) => {
  expect(formatEmailDate(given, { locale: 'en', format: {} })).toBe('');
});

// 999,950 bytes still count in KB: 999.95 is rounded to 1000 after the unit has been chosen.
test('sizes count in thousands', () => {
  const sizes = [0, 999, 1000, 1500, 999_950, 25_000_000];
  const texts = sizes.map((bytes) => formatFileSize(bytes, emailBaseStrings.FileSize));
  expect(texts).toEqual(['0 B', '999 B', '1 KB', '1.5 KB', '1000 KB', '25 MB']);
});
