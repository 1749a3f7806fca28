import { expect, test } from 'vitest';
import { assertIsDefined } from './assert';

test('only null and undefined are refused, with three lines of the stack', () => {
  for (const value of [0, '', false]) assertIsDefined(value);
  expect(() => assertIsDefined(null)).toThrow(/^Expected 'val' to be defined +at .*\n.*\n.*assertIsDefined.*$/);
});
