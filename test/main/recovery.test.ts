/*
 * Takes things away from a running or stored product and checks what comes back. One test kills
 * the page's process repeatedly, one replaces the storage file between two starts, and one reloads
 * the signed-in page. They compare the page's state with what the main process holds, such as
 * stored entries, the login entry on disk, the badge and a waiting link, since either side can
 * lose its part alone.
 */
import { existsSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { type RunningProduct, startProduct } from '../support/product';
import { signIn, signInButton } from '../support/sign-in';
import { openTab, startSignedIn } from '../support/signed-in';

/** The processes that have shown the loaded host page so far. */
const hostProcesses = (product: RunningProduct) =>
  [...product.log().matchAll(/pid tracked: (\d+) label: \[MainWindow]/g)].map(([, pid]) => Number(pid));

test('loads the host page again when its process is killed, and ends when that keeps happening', async () => {
  const product = await startProduct();
  await (await product.hostPage()).waitForSelector(signInButton);
  const starts = () => product.log().match(/Request to change logger level was sent/g)?.length;

  for (const loss of [0, 1, 2]) {
    const pid = await vi.waitUntil(() => hostProcesses(product)[loss], 45_000);
    // The process id alone may be logged too early. Waiting for the page's own message as well,
    // once per load, makes sure that a fully started page is killed. After the first two losses a
    // new page has to come; after the third the product ends with code 1.
    await expect.poll(starts).toBe(loss + 1);
    process.kill(pid, 'SIGKILL');
  }

  expect(await product.exited).toBe(1);
  expect(product.log().match(/page process is gone.*"reason":"killed"/g)).toHaveLength(3);
  expect(product.output).toContain('its window keeps crashing');
});

test("restores a lost storage file from the page, though the main process's own entries got there first", async () => {
  const first = await startProduct({ stored: { favourite: '"tea"', callMode: '"clickToCall"' } });
  await (await first.hostPage()).waitForSelector(signInButton);
  expect(await first.quit()).toBe(0);

  // What a start finds whose window was quicker than its page.
  const early = [['main-window-state', first.stored()['main-window-state']]];
  // The file holds a list of key and value pairs. It exists and is valid but lacks the settings,
  // so finding it is not enough to tell that nothing was lost.
  writeFileSync(join(first.userData, 'storage'), JSON.stringify(early));
  const second = await startProduct({ home: first.home, args: ['--call-mode=webRtc'] });
  const host = await second.hostPage();
  await host.waitForSelector(signInButton);

  // 'favourite' can only come from the page's copy. 'callMode' was stored as clickToCall, and the
  // argument of this start has to win over the restored value, in the page and in the file.
  const settings = { favourite: '"tea"', callMode: '"webRtc"' };
  expect(await host.evaluate('({ ...localStorage })')).toMatchObject(settings);
  await expect.poll(() => second.stored()).toMatchObject(settings);
});

test('a reloaded host page changes no setting and keeps its options; its badge goes, and a link waits', async () => {
  const { product, host } = await startSignedIn('user', { args: ['--languages=en-US,de-DE'] });
  const autostart = join(product.home.config, 'autostart/orvane-kessa.desktop');
  const runAtLogin = host.getByRole('switch', { name: 'Run at login' });
  await openTab(host, 'settings');
  await runAtLogin.check();
  await expect.poll(() => existsSync(autostart)).toBe(true);
  await product.notify('chat:unread-company-sms', 2);
  await expect.poll(async () => (await product.mainWindow()).overlayIcon).toBeDefined();

  await host.reload();
  await host.waitForSelector(signInButton);
  await expect.poll(async () => (await product.mainWindow()).overlayIcon).toBeUndefined();
  // The page is back at signing in, so the link can't be followed yet. It has to be kept until the
  // sign-in below is done.
  await product.raise('app', 'second-instance', ['kessa', 'orvane://chat/amara']);
  await signIn(product);
  await expect.poll(() => host.url()).toContain('/main/chat/amara');

  await openTab(host, 'settings');
  expect(await runAtLogin.isChecked()).toBe(true);
  // The two languages come from the command line of the start, so the reloaded page must have been
  // given them again.
  expect(await host.locator('#language option').count()).toBe(2);
  expect(existsSync(autostart)).toBe(true);
});
