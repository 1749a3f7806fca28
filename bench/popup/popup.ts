/*
 * Times a call's notification from its sending in the host page to its colour on the screen,
 * against a plain window that a child process shows on request. The product is started first and
 * driven over its debugging port; its page gives the colour that the plain window then gets too.
 * Both sides watch the same point and leave it black again, so their runs must not overlap.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { chromium, type Page } from 'playwright-core';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { type Figure, sideBySide, type Workbench } from '../figure';
import { startProgram } from '../shell/fixture-application';
import type { WindowTask } from './fixture';
import { watchPixel } from './watch-pixel';

const desktopColour = '#000000';
/** For the window that was hidden last to come to rest. */
const restMs = 500;

/**
 * Any falsy result, such as undefined or 0, means "not yet". The time limit acts on the pauses,
 * not on a search that is still under way.
 */
async function until<Value>(find: () => Value | Promise<Value>): Promise<NonNullable<Value>> {
  const signal = AbortSignal.timeout(60_000);
  for (;;) {
    const found = await find();
    if (found) return found;
    await delay(100, undefined, { signal });
  }
}

/** @returns The host page, once the popup's page runs too. */
async function startProduct({ env, afterwards }: Workbench): Promise<Page> {
  const product = fork(join(import.meta.dirname, '../app/main.js'), ['--shell-test'], {
    env,
    stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
  });
  // Taken up right after the start, so that the cleanup also knows of an exit that came before it.
  const exited = once(product, 'exit');
  afterwards(() => product.kill() && exited);
  // Asks again in each round, as long as the answer has no value.
  const { debuggingPort } = await until(async () => {
    product.send({ get: 'browser' });
    return (await once(product, 'message', { signal: AbortSignal.timeout(60_000) }))[0].value;
  });
  const browser = await chromium.connectOverCDP(`http://127.0.0.1:${debuggingPort}`, { noDefaults: true });
  afterwards(() => browser.close());
  // Looks through the open pages anew each time, because a page may open only after the connection
  // is made.
  const page = (name: string) =>
    until(() =>
      browser
        .contexts()[0]
        ?.pages()
        .find((page) => page.url().includes(name)),
    );
  // Being attached is enough here; by default the wait would go on until the element is visible.
  await (await page('/notifications/')).waitForSelector('[data-direction]', { state: 'attached' });
  return page('/host/');
}

/** Both sides end when the X server's screen shows the colour of a call's card. */
export const popupPaint: Figure = {
  name: "A call's bus record to the painted popup",
  against: "for a plain window's show",
  unit: 'ms',
  limit: 4,
  async measure(workbench) {
    const host = await startProduct(workbench);
    const colour = await host.evaluate(() => getComputedStyle(document.body).getPropertyValue('--bg-inverted'));
    const plainWindow = await startProgram<WindowTask>('plain-window.js', workbench.env, colour);
    workbench.afterwards(plainWindow.end);
    // Inside the plain window too, which spans 1200 to 1600 across and 848 to 984 down.
    const untilColour = await watchPixel(workbench, 1576, 940);

    async function untilPainted(show: () => Promise<unknown>, hide: () => Promise<unknown>): Promise<number> {
      await delay(restMs);
      const startedAt = performance.now();
      // The time is taken when the colour is seen, so a slower answer from show() adds nothing to
      // it.
      const [paintedAt] = await Promise.all([untilColour(colour).then(() => performance.now()), show()]);
      await hide();
      // Without this wait the next run could still find the old colour and end at once.
      await untilColour(desktopColour);
      return paintedAt - startedAt;
    }

    const { appNotification, incomingCallReceived, incomingCallEnded } = NotificationConstants;
    const notify = (type: string, payload: unknown) => () =>
      host.evaluate(`preloadedApi.ipcRenderer.send('${appNotification}', ${JSON.stringify({ type, payload })})`);
    const call = { callID: '1', displayName: 'Amara Nwosu', phoneNumber: '+1 202 555 0110' };
    return sideBySide(15, {
      ours: () => untilPainted(notify(incomingCallReceived, { call }), notify(incomingCallEnded, call.callID)),
      reference: () =>
        untilPainted(
          () => plainWindow.perform('showInactive'),
          () => plainWindow.perform('hide'),
        ),
    });
  },
};
