import { expect, test } from 'vitest';
import { phoneNumberOf } from './tel-link';

test.each([
  ['+1 (415) 555-0188;ext=2', '+14155550188'],
  ['030/123.45', '03012345'],
  ['<b>1</b>', undefined],
  ['', undefined],
])('tel:%s names %s', (payload, number) => {
  expect(phoneNumberOf(payload)).toBe(number);
});
