/*
 * Checks initials on particles, brackets, combined accents, letters of two code units, and names
 * that give none.
 */
import { expect, it } from 'vitest';
import { initials } from './initials';

it.each([
  ['Anna van der Berg', 'AB'],
  ['  łucja ', 'Ł'],
  ['Jonas Weber (Sales, Berlin)', 'JW'],
  ['E\u0301lise Roy', 'E\u0301R'],
  ['𠮷田 太郎', '𠮷太'],
  ['+1 555 0100', ''],
  [null, ''],
])('the initials of "%s" are "%s"', (name, expected) => {
  expect(initials(name)).toBe(expected);
});
