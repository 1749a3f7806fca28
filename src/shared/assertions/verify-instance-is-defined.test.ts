import { expect, test } from 'vitest';
import { verifyInstanceIsDefined } from './verify-instance-is-defined';

test("gives the action's result", () => {
  expect(verifyInstanceIsDefined({ id: 7 }, ({ id }) => id)).toBe(7);
});

test.each([undefined, null, 0, '', false])('refuses %j', (instance) => {
  expect(() => verifyInstanceIsDefined(instance, String)).toThrow('Attempt to use undefined or null as object');
});
