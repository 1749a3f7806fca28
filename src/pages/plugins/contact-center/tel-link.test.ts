/*
 * Checks that separators and whatever follows the number are dropped, and that letters, a star or
 * markup yield no number.
 */
import { expect, test } from 'vitest';
import { phoneNumberOf } from './tel-link';

test.each([
  ['+1 (415) 555-0188;ext=2', '+14155550188'],
  ['030/123.45', '03012345'],
  ['+16468769923,,123456789#', '+16468769923'],
  ['+1-646-876-9923p123', '+16468769923'],
  ['020 7946 0018 ext. 12', '02079460018'],
  ['1-800-FLOWERS', undefined],
  ['*31#030123', undefined],
  ['<b>1</b>', undefined],
  ['', undefined],
])('tel:%s names %s', (payload, number) => {
  expect(phoneNumberOf(payload)).toBe(number);
});

// Aims at patterns whose backtracking grows faster than the input; 2000 is the time limit in
// milliseconds.
test('100,000 plus signs are read at once', () => {
  expect(phoneNumberOf('+'.repeat(100_000))).toBeUndefined();
}, 2000);
