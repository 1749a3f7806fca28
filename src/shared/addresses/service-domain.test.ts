import { expect, test } from 'vitest';
import { isServiceAddress } from './service-domain';

test.each([
  ['https://api.orvane.example', 'https://api.orvane.example/logo', true],
  ['https://api.orvane.example', 'https://eu.images.orvane.example/logo', true],
  ['https://api.orvane.example', 'http://api.orvane.example/logo', false],
  ['https://api.orvane.example', 'https://notorvane.example/logo', false],
  ['https://api.orvane.example', 'https://api.orvane.example.evil.example/logo', false],
  ['https://api.orvane.example', 'https://api.orvane.example@evil.example/logo', false],
  ['https://api.orvane.co.uk', 'https://evil.co.uk/logo', false],
  ['https://orvane.example', 'https://evil.example/logo', false],
  ['http://10.0.0.1', 'http://11.0.0.1/logo', false],
])('with the API at %s, %s is of the service: %s', (apiUrl, address, expected) => {
  expect(isServiceAddress(new URL(address), apiUrl)).toBe(expected);
});
