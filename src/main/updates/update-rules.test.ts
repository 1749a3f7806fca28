import { expect, test } from 'vitest';
import { isValidUpdate, trimStackTrace } from './update-rules';

test.each([
  ['https://feed.test/ORVANE-2.zip', 'Orvane Kessa', true],
  ['https://feed.test/kessa-2.zip', 'Orvane Kessa', false],
])('%s is for %s: %s', (url, shortName, isValid) => {
  expect(isValidUpdate(url, shortName)).toBe(isValid);
});

test('the log gets a reason without its stack', () => {
  expect(trimStackTrace('Error: no\nway\n    at one\n    at two')).toBe('Error: no\nway\n... <stack trace is trimmed>');
});
