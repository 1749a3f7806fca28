import { type ChildProcess, fork } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { chromium } from 'playwright-core';
import { startService } from '../../test/support/service';
import { type Figure, sideBySide } from '../figure';
import { firstPaintTimer } from '../shell/first-paint';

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

async function until<Value>(find: () => Value | undefined | Promise<Value | undefined>): Promise<Value> {
  for (const deadline = Date.now() + 60_000; Date.now() < deadline; await delay(500)) {
    const found = await find();
    if (found) return found;
  }
  throw new Error('The application did not open its main window.');
}

function browserOf(product: ChildProcess): Promise<{ debuggingPort: number }> {
  return until(async () => {
    product.send({ get: 'browser' });
    const [reply] = await once(product, 'message', { signal: AbortSignal.timeout(60_000) });
    return reply.value;
  });
}

async function untilUsable(env: NodeJS.ProcessEnv, userData: string): Promise<number> {
  const startedAt = Date.now();
  const args = ['--shell-test', `--user-data-path=${userData}`];
  const product = fork(join(import.meta.dirname, '../app/main.js'), args, {
    env,
    stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
  });
  const exited = once(product, 'exit');
  try {
    await delay(undisturbed);
    const { debuggingPort } = await browserOf(product);
    const browser = await chromium.connectOverCDP(`http://127.0.0.1:${debuggingPort}`, { noDefaults: true });
    const page = await until(() =>
      browser
        .contexts()[0]
        ?.pages()
        .find((page) => page.url().includes('/host/')),
    );
    await page.waitForSelector('app-sign-in-screen');
    const paintedAt = await page.evaluate(paintTime);
    await browser.close();
    return paintedAt - startedAt;
  } finally {
    product.kill();
    await exited;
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
