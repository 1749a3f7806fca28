/*
 * Reads the product's log files after ordinary use, after errors in the popup window and across
 * two starts. The first test goes through a signed-in session and allows a single error line. The
 * last one prepares a folder with files of different ages and looks at what a new start leaves of
 * them.
 */
import { readdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { Home } from '../support/home';
import { startProduct, useEmptyHostPage } from '../support/product';
import { signOut } from '../support/sign-in';
import { openTab, startSignedIn } from '../support/signed-in';

const program = useEmptyHostPage();
const dayMs = 24 * 60 * 60 * 1000;

test.each([
  ['agent', 'contact-center'],
  ['user', 'contacts'],
] as const)("an ordinary day's log as %s has no error but the missing machine id", async (account, tab) => {
  const { product, service, host } = await startSignedIn(account, { stored: { language: '"en-US"' } });
  await service.control('call', {});
  await service.control('end-call', {});
  await service.control('message', {});
  await openTab(host, tab);
  if (account === 'agent') await host.waitForURL('**/contact-center/monitoring');
  await signOut(host);
  expect(await product.quit()).toBe(0);

  const log = product.log();
  expect(log).toMatch(/Z; system; \[MainWindow process\];\[Device Information\] Start;\{/);
  // Takes what follows the level on each error line, so the comparison fails for a second error as
  // well as for a missing first one.
  expect(log.match(/(?<=Z; error; ).*/g)).toEqual([expect.stringContaining('Failed to get device id')]);
  expect(log.trimEnd().split('\n').at(-1)).toContain('Exiting');
});

test('what a timer of the popup throws reaches the log, once', async () => {
  const product = await startProduct({ program });
  const popup = await product.page('/notifications/');
  await popup.waitForSelector('app-notifications-window-root', { state: 'attached' });
  await popup.evaluate(() => {
    // Errors thrown in timers escape the evaluated function, so they don't fail this call and only
    // the popup's own handling can report them.
    for (const name of ['first', 'second']) {
      setTimeout(() => {
        throw new Error(name);
      });
    }
  });
  const unhandled = () => product.log().match(/(?<=\[Unhandled error\] Error: )\w+/g);
  await expect.poll(unhandled).toEqual(['first', 'second']);
});

test('a start deletes the files of a run before the keeping time, and strays after a month', async () => {
  const home = new Home();
  const eightDaysAgo = join(home.path, 'eight-days-ago.cjs');
  // Loaded ahead of the product, this sets its clock back by eight days, so that the run leaves a
  // log file that is already old.
  writeFileSync(eightDaysAgo, `const { now } = Date; Date.now = () => now() - ${8 * dayMs};`);
  // Adds to the options of the home instead of replacing them.
  const env = { NODE_OPTIONS: `${home.env.NODE_OPTIONS} --require=${eightDaysAgo}` };
  const earlier = await startProduct({ program, home, env });
  await earlier.quit();

  const folder = join(earlier.userData, 'logs');
  const logFiles = () => readdirSync(folder).filter((name) => name.startsWith('log-'));
  const strays = [3, 40].map((days) => `log-${new Date(Date.now() - days * dayMs).toISOString().slice(0, 10)}.csv`);
  for (const name of strays) writeFileSync(join(folder, name), '');
  const before = logFiles();
  // One file of the earlier run and the two strays, 3 and 40 days old.
  expect(before).toHaveLength(3);

  await startProduct({ program, home });
  // Only names from before count, as the new start writes a file of its own. The eight-day-old
  // file of the run and the 40-day-old stray go; the 3-day-old stray stays.
  await expect.poll(() => logFiles().filter((name) => before.includes(name))).toEqual([strays[0]]);
});
