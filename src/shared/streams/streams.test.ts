/*
 * Runs the stream operators in virtual time, on marble diagrams in which each dash or letter takes
 * one millisecond.
 */
import { TestScheduler } from 'rxjs/testing';
import { expect, test } from 'vitest';
import { bufferWithSlidingTime } from './buffer-with-sliding-time';
import { takeOne } from './take-one';

const scheduler = () => new TestScheduler((actual, expected) => expect(actual).toEqual(expected));

// In the first row `b` comes at 2, so three quiet milliseconds put `x` at 5. In the second the
// source ends at 8, which emits `y` early.
test.each([
  ['a-b-----c------|', '-----x-----y---|'],
  ['ab-----c|', '----x---(y|)'],
])('batches %s as %s', (source, batches) => {
  scheduler().run(({ cold, expectObservable }) => {
    expectObservable(bufferWithSlidingTime(cold(source), 3)).toBe(batches, { x: ['a', 'b'], y: ['c'] });
  });
});

test.each([
  ['abb', '-(b|)'],
  ['a|', '-|'],
])('takes one "b" of %s as %s', (source, taken) => {
  scheduler().run(({ cold, expectObservable }) => {
    expectObservable(cold(source).pipe(takeOne((value) => value === 'b'))).toBe(taken);
  });
});
