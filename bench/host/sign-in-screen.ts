import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { startService } from '../../test/support/service';
import { type Figure, sideBySide } from '../figure';
import { firstPaintTimer } from '../shell/first-paint';
import { forkProduct } from './product';

/** A debugger that attached earlier would slow the start down. */
const undisturbed = 4000;

/** Runs in the page: when text of the sign-in screen was first painted. Its button works from then on. */
function paintTime(): Promise<number> {
  return new Promise((resolve) => {
    new PerformanceObserver((list) => {
      const paints = list.getEntries() as LargestContentfulPaint[];
      const paint = paints.find(({ element }) => element?.closest('app-sign-in-screen'));
      if (paint) resolve(performance.timeOrigin + paint.startTime);
    }).observe({ type: 'largest-contentful-paint', buffered: true });
  });
}

async function untilUsable(env: NodeJS.ProcessEnv, userData: string): Promise<number> {
  const startedAt = Date.now();
  const product = forkProduct(env, userData);
  try {
    await delay(undisturbed);
    const page = await product.page('/host/');
    await page.waitForSelector('app-sign-in-screen');
    return (await page.evaluate(paintTime)) - startedAt;
  } finally {
    await product.end();
  }
}

export const signInScreen: Figure = {
  name: "The application's start to the usable sign-in screen",
  against: "for the bare browser's first paint",
  unit: 'ms',
  limit: 3,
  async measure(workbench) {
    const userData = join(workbench.folder, 'user-data');
    mkdirSync(userData);
    workbench.afterwards((await startService(userData)).stop);
    const { bareBrowser } = await firstPaintTimer(workbench);
    return sideBySide(7, { ours: () => untilUsable(workbench.env, userData), reference: bareBrowser });
  },
};
