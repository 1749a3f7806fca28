/*
 * Checks how the record helpers treat repeated keys, special key names and absent input.
 */
import { expect, test } from 'vitest';
import { createMappedObject, mapObject, toArray } from './records';

test('of two items with one key the later counts, and "__proto__" is a key like any other', () => {
  const items = [
    { id: 'a', count: 1 },
    { id: '__proto__', count: 2 },
    { id: 'a', count: 3 },
  ];
  // The repeated `a` keeps its first position but takes the later value, so `items[2]` comes
  // first.
  expect(toArray(createMappedObject(items, ({ id }) => id))).toEqual([items[2], items[1]]);
  const counts = createMappedObject(
    items,
    ({ id }) => id,
    ({ count }) => count,
  );
  // `Object.fromEntries` defines members instead of assigning them, so `__proto__` becomes an
  // ordinary one.
  expect(JSON.stringify(counts)).toBe('{"a":3,"__proto__":2}');
});

test('mapObject maps the keys, not the values', () => {
  expect(mapObject({ b: 1, a: 2 }, (key) => key.toUpperCase())).toEqual({ b: 'B', a: 'A' });
});

test.each([undefined, null])('%s has no values', (nothing) => {
  expect(toArray(nothing)).toEqual([]);
});
