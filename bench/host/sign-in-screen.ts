/*
 * Measures how long the product takes from its start to the painted sign-in screen. A turn forks
 * the product, leaves it alone for a while, then attaches a debugger and asks the page when it
 * painted. One figure compares this with a bare browser's first paint, the other with the same
 * product under a silent deployment.
 */
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { writeSilentDeployment } from '../../test/support/receivers';
import { startService } from '../../test/support/service';
import { type Figure, sideBySide, type Workbench } from '../figure';
import { firstPaintTimer } from '../shell/first-paint';
import { forkProduct } from './product';

/** A debugger that attached earlier would slow the start down. */
const undisturbed = 4000;

/** Runs in the page: when text of the sign-in screen was first painted. Its button works from then on. */
function paintTime(): Promise<number> {
  return new Promise((resolve) => {
    // `buffered` delivers paints from before the observer existed, which matters because the
    // debugger attaches seconds later. Adding `timeOrigin` turns the page's relative time into
    // clock time.
    new PerformanceObserver((list) => {
      const paints = list.getEntries() as LargestContentfulPaint[];
      const paint = paints.find(({ element }) => element?.closest('app-sign-in-screen'));
      if (paint) resolve(performance.timeOrigin + paint.startTime);
    }).observe({ type: 'largest-contentful-paint', buffered: true });
  });
}

/**
 * The waiting does not enter the result: with a start at 10,000, a time origin of 10,600 and a
 * paint at 250, it is 850 ms. The product is ended even if the screen never shows.
 */
async function untilUsable(env: NodeJS.ProcessEnv, userData: string): Promise<number> {
  const startedAt = Date.now();
  const product = forkProduct(env, userData);
  try {
    await delay(undisturbed);
    const page = await product.page('/host/');
    await page.waitForSelector('app-sign-in-screen');
    // The function is sent to the page as source text, so it must not use anything from this
    // module.
    return (await page.evaluate(paintTime)) - startedAt;
  } finally {
    await product.end();
  }
}

/**
 * Called once per figure, so its turns share one folder and one running service, and starting the
 * service is not part of the time.
 */
async function userDataWithService({ folder, afterwards }: Workbench): Promise<string> {
  const userData = join(folder, 'user-data');
  mkdirSync(userData);
  afterwards((await startService(userData)).stop);
  return userData;
}

export const signInScreen: Figure = {
  name: "The application's start to the usable sign-in screen",
  against: "for the bare browser's first paint",
  unit: 'ms',
  limit: 2.5,
  async measure(workbench) {
    const userData = await userDataWithService(workbench);
    const { bareBrowser } = await firstPaintTimer(workbench);
    return sideBySide(7, { ours: () => untilUsable(workbench.env, userData), reference: bareBrowser });
  },
};

export const signInScreenWithTelemetry: Figure = {
  name: 'The sign-in screen with telemetry and analytics',
  against: 'with all of it off',
  unit: 'ms',
  limit: 1.1,
  async measure(workbench) {
    const userData = await userDataWithService(workbench);
    // Differs from the other side in this one variable; user data and service are the same.
    const silent = { ...workbench.env, KESSA_DEPLOYMENT: writeSilentDeployment(workbench.folder) };
    return sideBySide(7, {
      ours: () => untilUsable(workbench.env, userData),
      reference: () => untilUsable(silent, userData),
    });
  },
};
