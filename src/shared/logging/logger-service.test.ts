/*
 * Runs a logger whose IPC processor collects what it would send, so that most expectations compare
 * whole relayed lines. Before each test the console is silenced, the list emptied and a new logger
 * built, which keeps the level and filters of one test out of the next. Tests that need a failing
 * processor or no relay build a logger of their own.
 */
import { of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { jsonStringifySafe } from './format-log-entry';
import { IpcLogProcessor } from './ipc-log-processor';
import { LoggerService } from './logger-service';
import { createPrefixedLogger } from './prefixed-logger';

let lines: string[];
let logger: LoggerService;
/**
 * The channel's name is dropped and the level joined to the text by a space, so an info entry
 * begins with "1 [Web];".
 */
const relay = () => new IpcLogProcessor({ send: (_channel, ...args) => lines.push(args.join(' ')) });

beforeEach(() => {
  for (const method of ['debug', 'info', 'warn', 'error'] as const) vi.spyOn(console, method).mockReturnValue();
  lines = [];
  logger = new LoggerService('[Web]', [relay()]);
});

const date = new Date(0);
/**
 * Stands under two keys of one item below. Sanitising copies it for each key, so the second is not
 * taken for a circular one.
 */
const twice = { id: 1 };

// Each pair holds an item and the value whose JSON must be relayed for it. A nested array shrinks
// to its length, while an array that is the item itself is written as an object by index.
test.each([
  [
    { message: 'hi', user: { clientSecret: 's', name: 'n' } },
    { message: 'stripped value', user: { clientSecret: 'stripped value', name: 'n' } },
  ],
  [{ a: { b: { c: { d: 1 } } } }, { a: { b: { c: 'stripped deep nested object' } } }],
  [
    { list: [1, 2, 3], stream: of(1), date },
    { list: 'stripped array(3)', stream: 'stripped observable', date: String(date) },
  ],
  [[1, 2], { 0: 1, 1: 2 }],
  [null, {}],
  [{ bytes: new Uint8Array(5) }, { bytes: 'stripped array(5)' }],
  [
    { a: twice, b: twice },
    { a: twice, b: twice },
  ],
  [{ large: 1n }, { large: '1' }],
  [{ error: new TypeError('broken') }, { error: { name: 'TypeError', message: 'broken' } }],
])('sanitises a data item (%#)', (item, expected) => {
  // The prefix becomes part of the message, and the 7 shows that a number passes unchanged.
  createPrefixedLogger('[X]', logger).info('said', item, 7);
  expect(lines).toEqual([`1 [Web];[X] said;${JSON.stringify(expected)};7`]);
});

test('a change of level is logged once and holds for every processor', () => {
  // The second argument turns this into debug, the level that processors start with, so nothing
  // changes and nothing is logged.
  logger.setLogOptions({ level: 'error' }, true);
  logger.setLogOptions({ level: 'error' }, false);
  logger.setLogOptions({ level: 'loud' as 'error' }, false);
  logger.warn('dropped');
  logger.error('kept', date);
  expect(lines).toEqual([
    '4 [Logger];Logger level was changed;{"oldLevel":"debug","newLevel":"error"}',
    `3 [Web];kept;${date}`,
  ]);
  expect(console.warn).not.toHaveBeenCalledWith('[Web]', 'dropped');
});

test("a filter blanks the keys that hold a value in its label's entries, and an error keeps its stack", () => {
  const error = new TypeError('broken');
  logger.registerPropertiesFilter({
    scope: '[Web]',
    accept: (data) => !data.open,
    getPrivateProperties: () => ['pin'],
  });
  // The filter refuses the second item because of its open member, so that pin stays 3. A pin of 0
  // counts as a value and is blanked.
  logger.info('a', { pin: 0, inner: { pin: 2 } }, { open: true, pin: 3 }, {}, error);
  // The filter's scope is another label, so this pin stays. The extra argument is dropped, since a
  // ready entry brings its own data.
  logger.info({ label: '[Other]', message: 'b', data: [{ pin: 1 }] }, 'ignored');
  expect(lines).toEqual([
    `1 [Web];a;{"pin":"stripped value","inner":{"pin":"stripped value"}};{"open":true,"pin":3};{};TypeError ${error.stack}`,
    '1 [Other];b;{"pin":1}',
  ]);
});

test('neither a failing processor nor a failing getter reaches the caller or loses the entry', () => {
  const fail = () => {
    throw new Error('failed');
  };
  // It must be enumerable, or sanitising would not read the member and the getter would never
  // throw.
  const item = Object.defineProperty({}, 'member', { get: fail, enumerable: true });
  new LoggerService('[Web]', [new IpcLogProcessor({ send: fail }), relay()]).info('still here', item);
  expect(lines).toEqual(['1 [Web];still here;stripped value']);
});

test('a small object that holds itself many times makes no endless entry', () => {
  const knot: Record<string, unknown> = {};
  // Unfolding the knot once costs 790 characters for the keys and 300 times 30 for the values,
  // 9790 in all, so the room of 262144 is used up after 27 times.
  for (let key = 0; key < 300; key++) knot[key] = knot;
  const { data } = new LoggerService('[Web]', []).getSafeForLoggingEntry({ label: '', message: '', data: [knot] });
  expect(JSON.stringify(data).length).toBeLessThan(1_000_000);
});

test('an object met again is written as circular', () => {
  const cyclic: Record<string, unknown> = {};
  cyclic.self = cyclic;
  // Called directly, since the logger would cut the cycle at its nesting limit before any JSON is
  // written.
  expect(jsonStringifySafe(cyclic)).toBe('{"self":"[Circular]"}');
});
