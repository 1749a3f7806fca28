/*
 * Runs `keepAwake` against a fake target that leaves a set number of `Runtime.evaluate` calls
 * unanswered, and compares the focus commands it sends with the expected list. Real timers run, so
 * the case with two standstills takes about 3.5 seconds: 500 ms at first, then twice 1000 ms of
 * patience and 500 ms to settle.
 */
import { expect, test } from 'vitest';
import type { Target } from '../browser/connection';
import { keepAwake } from './keep-awake';

/** A page that stands still the given number of times, each time until the browser takes its window for seen. */
function pageStandingStill(times: number) {
  const sent: string[] = [];
  let wake = () => {};
  const target = {
    send(method: string, { enabled }: { enabled?: boolean }) {
      if (method === 'Runtime.evaluate') {
        // With 2, the first two calls hang and the third is answered.
        if (times-- <= 0) return Promise.resolve({});
        return new Promise<void>((resolve) => (wake = resolve));
      }
      sent.push(`${method} ${enabled}`);
      if (enabled) wake();
      return Promise.resolve({});
    },
  };
  return { target: target as unknown as Target, sent };
}

const pulse = ['Emulation.setFocusEmulationEnabled true', 'Emulation.setFocusEmulationEnabled false'];

test.each([
  ['leaves a page alone that answers', 0, true, []],
  ['wakes a page as often as it stands still', 2, true, [...pulse, ...pulse]],
  ['does nothing once the window shows again', 1, false, []],
])('%s', async (_what, times, isOffScreen, expected) => {
  const { target, sent } = pageStandingStill(times);
  await keepAwake(target, () => isOffScreen);
  expect(sent).toEqual(expected);
});
