import { expect, test } from 'vitest';
import { beginsWithAddress } from './begins-with-address';

test.each([
  ['https://host/a?b', 'https://host', true],
  ['https://host/portal/a', 'https://host/portal', true],
  ['https://host/Portal', 'https://host/portal', false],
  ['https://host.evil/', 'https://host', false],
  ['https://host@evil/', 'https://host', false],
  ['https://host:8443/', 'https://host', false],
  ['http://host:8080/', 'http://host:80', false],
  ['https://anywhere/', 'https://', true],
  ['mailto:help@host', 'mailto:', true],
])('%s begins with %s: %s', (address, prefix, expected) => {
  expect(beginsWithAddress(address, prefix)).toBe(expected);
});
