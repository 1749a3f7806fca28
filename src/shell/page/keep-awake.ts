import { setTimeout as delay } from 'node:timers/promises';
import type { Target } from '../browser/connection';

const settleMs = 500;
const patienceMs = 1000;

/**
 * A window that leaves the screen in the middle of an animation can stop its page: that waits for the browser to take a
 * picture which nobody sees, and hears nothing until the window shows again. Wakes such a page.
 */
export async function keepAwake(target: Target, isOffScreen: () => boolean): Promise<void> {
  const ask = () => target.send('Runtime.evaluate', { expression: '0' }).then(() => true);
  await delay(settleMs);
  while (isOffScreen() && !(await Promise.race([ask(), delay(patienceMs, false)]))) {
    // Meanwhile the browser takes the window for seen.
    await target.send('Emulation.setFocusEmulationEnabled', { enabled: true });
    await target.send('Emulation.setFocusEmulationEnabled', { enabled: false });
    await delay(settleMs);
  }
}
