/*
 * Checks that a value comes through encode, JSON text and decode with its types, shared references
 * and cycles, and that what can't make the trip is refused or left out. Nearly everything runs
 * through one helper that makes the whole trip; the test of refused values calls encode alone, so
 * there the sending side itself must throw.
 */
import { expect, test } from 'vitest';
import { decode, encode } from '../common/values';

/**
 * The detour through JSON text shows that the encoded form is plain JSON: a Map or an undefined
 * left in it would be lost here.
 */
const copy = <Value>(value: Value) => decode(JSON.parse(JSON.stringify(encode(value)))) as Value;

test.each<[string, unknown]>([
  ['what JSON drops', { none: undefined, numbers: [NaN, -Infinity, -0, 2n ** 70n] }],
  ['dates and patterns', [new Date(5), new Date(NaN), /a.b/gi]],
  ['bytes', [Uint8Array.of(0, 255), Float32Array.of(1, 2, 3).subarray(1), new Uint8Array(20_000).fill(7).buffer]],
  ['collections', new Map([[{ key: 1 }, new Set([new Date(1)])]])],
  ['lists that look like marks', [['undefined'], ['again', 0]]],
  ['errors', Object.assign(new RangeError('far', { cause: new Error('why') }), { code: 7 })],
])('%s arrive whole', (_name, value) => {
  expect(copy(value)).toStrictEqual(value);
});

test('cycles and shared objects stay so', () => {
  const date = new Date();
  const list: unknown[] = [date, { date }];
  list.push(list);
  const copied = copy(list);
  expect(copied[1]).toEqual({ date });
  // Identity matters here, since a second, equal Date would pass the line before.
  expect((copied[1] as { date: Date }).date).toBe(copied[0]);
  expect(copied[2]).toBe(copied);
});

test("an error arrives without the fields that can't be copied", () => {
  const shared = { status: 500 };
  // The function makes `request` impossible to copy, so it is dropped whole. `shared` is met
  // inside it first, yet must still arrive in both later places.
  const error = Object.assign(new Error('down'), { name: 'HttpError', request: { shared, abort() {} }, shared });
  const [copied, again] = copy([error, shared]);
  expect(copied).toMatchObject({ name: 'HttpError', message: 'down', stack: error.stack, shared });
  expect(copied).not.toHaveProperty('request');
  expect(again).toEqual(shared);
});

test('a member named "__proto__" stays a member', () => {
  // JSON.parse makes an own member of this name, where an object literal would set the prototype.
  const copied = copy(JSON.parse('{"__proto__": {"admin": true}}'));
  expect(Object.keys(copied)).toEqual(['__proto__']);
  expect(copied.admin).toBeUndefined();
});

test.each([() => {}, Symbol('s'), Promise.resolve(), new WeakMap()])('%o is refused', (value) => {
  expect(() => encode({ deep: [value] })).toThrow("can't be copied");
});

test('a value that is nested too deeply to be passed on is not read', () => {
  const nest = (levels: number) => Array.from({ length: levels }).reduce((inner) => ({ inner }), 0);
  expect(copy(nest(100))).toEqual(nest(100));
  expect(() => copy(nest(1000))).toThrow('nested too deeply');
});
