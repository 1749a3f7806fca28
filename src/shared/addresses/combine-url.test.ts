import { expect, test } from 'vitest';
import { combineUrl } from './combine-url';

test.each([
  [['a/', '/b/', '', undefined, 'c'], 'a/b/c'],
  [['a', '/', 'b'], 'a//b'],
  [['/', 'a'], 'a'],
  [['//a'], '/a'],
  [[], ''],
])('%j gives "%s"', (parts, combined) => {
  expect(combineUrl(...parts)).toBe(combined);
});
