/*
 * Checks what happens to a log entry on its way to telemetry: the removal of credentials, the
 * queue that waits for an SDK, the choice between exceptions and traces, and the shape of
 * OpenTelemetry attributes. Arrays and mocks stand in for the SDKs, so nothing is sent.
 */
import { expect, test, vi } from 'vitest';
import { LogSeverityLevel } from '../logging/log-severity-level';
import { AppInsightsBaseClient, type LogTracker } from './app-insights-base-client';
import { HeldCalls } from './held-calls';
import { convertFromLogEntryToOtlpAttributes } from './otlp-attributes';
import { withoutSecrets } from './without-secrets';

/**
 * Starts with a digit, so with or without dashes it fails the pattern for plain path words and
 * becomes `{id}`.
 */
const sessionId = '7f3a9c1e-52b4-4d08-a6e1-0c9d2b7f4e35';

// A query or fragment is cut only if it contains `=` or `%`, so `#1` stays. In API paths `12` is
// replaced, while `v2` passes as a version.
test.each([
  ['GET https://a.example/sso?code=secret&podId=1 failed', 'GET https://a.example/sso failed'],
  ['orvane://ststoken#access_token=secret', 'orvane://ststoken'],
  ['/host/chat#%7B%22link%22%7D', '/host/chat'],
  [
    `for http://a.example/proxy/api/call/hold/${sessionId}/12: 500`,
    'for http://a.example/proxy/api/call/hold/{id}/{id}: 500',
  ],
  [`/api/dialout/server/v2/${sessionId.replaceAll('-', '')}`, '/api/dialout/server/v2/{id}'],
  ['Half an emoji: \ud83d, and a whole one: 😀', 'Half an emoji: \ufffd, and a whole one: 😀'],
  ['Is #1 at http://api.example:80/voice/v1/calls?', 'Is #1 at http://api.example:80/voice/v1/calls?'],
])('the text %j is sent as %j', (text, sent) => {
  expect(withoutSecrets(text)).toBe(sent);
});

test('leaves credentials out of records and errors, however they nest, and changes nothing of the original', () => {
  // Frozen, so that an attempt to clean the error in place would throw.
  const error = Object.freeze(new TypeError('No answer from /token?code=secret'));
  const record = { list: [{ accessToken: 'secret', code: 404 }], codeVerifier: 'secret', error, self: {} };
  // The cycle proves that copying ends: only the depth limit stops it.
  record.self = record;

  const sent = withoutSecrets(record);
  expect(JSON.stringify([sent, sent.error.stack])).not.toContain('secret"');
  expect(sent.list).toEqual([{ accessToken: 'stripped value', code: 404 }]);
  expect(sent.error).toMatchObject({ name: 'TypeError', message: 'No answer from /token' });
  expect(sent.error.stack).toContain('telemetry.test.ts');
  expect(sent.error.stack).not.toContain('code=');
  expect(record.codeVerifier).toBe('secret');
});

test('keeps a bounded number of calls in order until the SDK is there, and none after its end', () => {
  const calls = new HeldCalls<number[]>();
  for (let call = 0; call < 5000; call++) calls.run((sdk) => sdk.push(call));
  const sdk: number[] = [];
  calls.release(sdk);
  calls.run(() => sdk.push(-1));
  calls.close();
  calls.release(sdk);
  calls.run(() => sdk.push(-2));
  // Calls 0 to 1999 fill the queue and the rest are dropped. With -1, which runs at once, that
  // makes 2001. After `close` a second `release` has no effect, so -2 never arrives.
  expect([sdk.length, sdk[0], ...sdk.slice(-2)]).toEqual([2001, 0, 1999, -1]);
});

test('sends errors as exceptions and system entries as traces; info and warnings only once asked', () => {
  const sdk = { trackException: vi.fn(), trackTrace: vi.fn() };
  const client = new (class extends AppInsightsBaseClient<LogTracker> {
    load = () => this.telemetryClient.release(sdk);
  })();
  const logAll = (message: string) => {
    // Level 3 is error and 4 is system.
    for (const level of [0, 1, 2, 3, 4]) client.trackLogEntry({ label: '[L]', message, data: [{ id: 1 }] }, level);
  };
  logAll('before');
  client.enableInfoTracing();
  logAll('after');
  client.load();
  client.trackLogEntry({ label: '[L]', message: 'failed', data: [new Error('cause')] }, LogSeverityLevel.error);

  expect(sdk.trackTrace.mock.calls.map(([{ message, severity }]) => `${severity} ${message}`)).toEqual([
    '4 [L] before',
    '1 [L] after',
    '2 [L] after',
    '4 [L] after',
  ]);
  expect(sdk.trackTrace.mock.lastCall?.[0].properties).toEqual({ data: '[{"id":1}]' });
  // Without an error in its data, an entry yields one made from label and message; otherwise the
  // error's own message counts.
  const exceptions = sdk.trackException.mock.calls.map(([{ exception }]) => exception.message);
  expect(exceptions).toEqual(['[L] before', '[L] after', 'cause']);
});

const error = new Error('Broken');

// Primitives and arrays become members named by their index, and null adds nothing, hence no 2.
// Objects are merged, so the later `a` wins. A bare error has no enumerable members, which leaves
// nothing to send.
test.each([
  [[{ error }], { message: 'Broken', stack: error.stack }],
  [['a', 5, null, [1]], { 0: 'a', 1: 5, 3: [1] }],
  [[{ a: 1 }, { a: 2 }], { a: 2 }],
  ['a text', { message: 'a text' }],
  [[error], undefined],
  [[], undefined],
])('the data %j is the attribute %j', (data, attribute) => {
  expect(convertFromLogEntryToOtlpAttributes(data)).toEqual(attribute);
});
