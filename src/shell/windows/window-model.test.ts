/*
 * Records the visible flag that WindowModel hands to a fake native window at each step.
 */
import { expect, test } from 'vitest';
import { WindowModel } from './window-model';
import type { WindowState } from './window-state';

test('a window shows only once its page has something to show, but can be minimized before', async () => {
  const shown: boolean[] = [];
  const native = { apply: async ({ visible }: WindowState) => void shown.push(visible), observe: async () => ({}) };
  const model = new WindowModel({ visible: true, minimized: false } as WindowState, () => {});
  await model.attach({ ...native, dispose() {} });
  expect(model.state.visible).toBe(true);

  for (const change of [
    () => model.change({ minimized: true }),
    () => model.change({ minimized: false }),
    () => model.reveal(),
  ]) {
    change();
    // The model applies changes in a microtask; without this pause all three would arrive as one.
    await new Promise(setImmediate);
  }
  // In order: attached, minimized, restored, revealed.
  expect(shown).toEqual([false, true, false, true]);
});
