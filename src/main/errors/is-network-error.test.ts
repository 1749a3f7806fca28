import { expect, test } from 'vitest';
import { isNetworkError } from './is-network-error';

test.each([
  ['Error: net::ERR_NAME_NOT_RESOLVED', true],
  [new Error('net::ERR_TIMED_OUT'), true],
  [new Error('Request failed: net::ERR_FAILED'), false],
  [5, false],
])('%s is a network error: %s', (error, expected) => {
  expect(isNetworkError(error)).toBe(expected);
});
