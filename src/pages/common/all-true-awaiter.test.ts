import { Subject } from 'rxjs';
import { expect, test } from 'vitest';
import { collect } from '../plugins/testing/plugin-stage';
import { AllTrueAwaiter } from './all-true-awaiter';

test('signals at once with nothing registered, and otherwise waits for the last stream', () => {
  const awaiter = new AllTrueAwaiter();
  expect(collect(awaiter.allTrue$)).toHaveLength(1);

  const [first, second] = [new Subject<boolean>(), new Subject<boolean>()];
  awaiter.register(first);
  const signals = collect(awaiter.allTrue$);
  first.next(false);
  awaiter.register(second);
  first.next(true);
  expect(signals).toHaveLength(0);
  second.next(true);
  second.next(true);
  expect(signals).toHaveLength(1);
});

test('a later registration does not forget what an earlier stream has said', () => {
  const awaiter = new AllTrueAwaiter();
  const [first, second] = [new Subject<boolean>(), new Subject<boolean>()];
  awaiter.register(first);
  first.next(true);
  awaiter.register(second);
  second.next(true);
  expect(collect(awaiter.allTrue$)).toHaveLength(1);
});
