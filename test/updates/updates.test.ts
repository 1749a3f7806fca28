/*
 * Takes the updater through checks, downloads, refusals and restarts against a local service or a
 * packed feed. The first test presses the buttons of the settings page; the others send messages
 * over the product's bus and wait for the event that ends each request. Flaws and outages are
 * ordered from the service just before the step that should meet them. What survives a restart is
 * judged by the window, the stored settings and the files on disk.
 */
import { execFile } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { promisify } from 'node:util';
import { unzipSync } from 'fflate';
import { expect, test, vi } from 'vitest';
import { applicationFolder } from '../../scripts/targets.js';
import { watchBus } from '../support/bus';
import { Home } from '../support/home';
import { startProduct, useEmptyHostPage } from '../support/product';
import { homeWithRegistry } from '../support/registry';
import { serviceFolder, serviceOf } from '../support/service';
import { openTab, startSignedIn } from '../support/signed-in';

const program = useEmptyHostPage();
/**
 * Picks the event that ends a request, such as `updater:update-downloaded` or
 * `updater:update-network-error`, and lets events of other types pass.
 */
const isOutcome = ({ type }: { type: string }) => /result|failed|error|downloaded/.test(type);

test('check, download, cancel, download, restart: the new version has the window and the settings of the old', async () => {
  const { product, service, host } = await startSignedIn();
  await openTab(host, 'settings');
  const row = host.locator('app-update-row');
  const press = (name: string) => row.getByRole('button', { name }).click();
  const shows = (text: string) => row.getByText(text).waitFor();
  // Changed before the update so that the new version can be asked for it: it must come back as
  // `"showChatNotifications":false`.
  await host.getByRole('switch', { name: 'Show new messages' }).uncheck();

  await press('Check for updates');
  await shows('This is the newest version.');
  await service.control('update', { flaw: 'foreign-key' });
  await press('Check for updates');
  await shows('The update was refused');

  // The download must last long enough to be seen part-way and cancelled.
  const { id: version } = await service.control('update', { seconds: 6 });
  await press('Check for updates');
  await press('Download');
  // A value other than 0 shows that data is flowing, so Cancel interrupts a real transfer.
  await row.locator('progress:not([value="0"])').waitFor();
  await press('Cancel');
  await shows(`Version ${version} is available.`);
  await press('Download');
  await shows('The update is ready.');

  const { id } = await product.mainWindow();
  // The restarted window must have this place and size and be minimized as well.
  const bounds = { x: 40, y: 30, width: 1000, height: 740 };
  await product.set(`window.${id}`, bounds);
  await product.raise(`window.${id}`, 'minimize');
  // The page goes under the click.
  await row
    .getByRole('button', { name: 'Restart' })
    .evaluate((button: HTMLElement) => void setTimeout(() => button.click()));
  expect(await product.exited).toBe(0);

  // The old process has ended with code 0. From here on `product` speaks to the process that the
  // updater started.
  await product.ready();
  expect(await product.inHost(({ applicationInformation }) => applicationInformation.version)).toBe(version);
  await expect.poll(() => product.mainWindow()).toMatchObject({ bounds, minimized: true });
  // The mark is removed some time after the start, hence the poll.
  await expect.poll(() => product.stored()).not.toHaveProperty('launched-by-updater');
  expect(product.stored().applicationSettings).toContain('"showChatNotifications":false');
  const entry = join(product.home.config, 'autostart/orvane-kessa.desktop');
  await (await product.hostPage()).waitForSelector('app-sign-in-screen');
  await product.send('settings:runOnStartupChange', true);
  // The downloaded version is running now, yet the login entry must name `main.js` in the
  // application folder and not a file of that version.
  await expect.poll(() => readFileSync(entry, 'utf8')).toContain(join(applicationFolder, 'main.js'));
});

test('a bad update is reported, and an install request after it ends nothing', async () => {
  const product = await startProduct({ program, args: ['--update-channel=beta'] });
  const service = await serviceOf(product.userData);
  const bus = await watchBus(product);
  const check = () => bus.ask('updater:update-check-request', { channel: 'beta' }, isOutcome);
  const download = () => bus.ask('updater:download-update', undefined, isOutcome);

  expect((await bus.ask('updater:custom-channel-request', undefined, isOutcome)).payload).toBe('beta');
  await service.control('update', { flaw: 'other-brand' });
  expect((await check()).payload).toBe('Update requested for wrong application label');
  // The refused update was never offered, so there is nothing to download.
  expect((await download()).payload).toBe('No update has been offered');

  // Both flaws pass the check and show only in the download. Bad content ends in `update-failed`,
  // a broken connection in `update-network-error`.
  for (const [flaw, type, text] of [
    ['tampered', 'updater:update-failed', 'not the one that was signed'],
    ['dies-half-way', 'updater:update-network-error', 'net::ERR_'],
  ] as const) {
    const { id: version } = await service.control('update', { flaw, seconds: 1 });
    expect((await check()).payload).toEqual({ isAvailable: true, update: { version, channel: 'beta' } });
    expect(await download()).toEqual({ type, payload: expect.stringContaining(text) });
  }

  // No download has succeeded, so this must change nothing. That the next check is answered proves
  // that the product is still running.
  await product.notify('updater:install-update');
  await service.control('outage', { kind: '500' });
  expect((await check()).type).toBe('updater:update-network-error');
  expect(existsSync(join(product.userData, 'versions'))).toBe(false);
  expect(product.stored()).not.toHaveProperty('launched-by-updater');
});

test('the registry switches the updater off; a refresh still works, and leaves running at login on', async () => {
  const home = homeWithRegistry({ 'HKCU\\Software\\Orvane Kessa': { NonUpdatable: '1' } });
  // Stored values are JSON texts, so the string carries its own quotation marks.
  const product = await startProduct({ program, home, stored: { language: '"en-US"' } });
  const bus = await watchBus(product);
  await product.notify('updater:custom-channel-request');
  expect(await product.inHost(({ ipcRenderer }) => ipcRenderer.invoke('preload:is-non-updatable'))).toBe(true);
  // The channel request stays without a result, while the question sent after it has been
  // answered.
  expect(await bus.payloads('updater:custom-channel-result')).toEqual([]);

  await product.send('settings:runOnStartupChange', true);
  const host = await product.hostPage();
  // The wait for `load` has to begin before the refresh is sent. The reload can destroy the page
  // while the message is still being answered, so a rejection is ignored.
  await Promise.all([host.waitForEvent('load'), product.send('updater:refresh').catch(() => {})]);
  expect(host.url()).toContain('runOnStartup=true');
});

test('what `npm run package` writes is a feed; damaged and half-installed versions are passed over', async () => {
  const home = new Home();
  const feed = join(home.path, 'feed');
  const packing = [join(serviceFolder, 'package.js'), '--version=7.9.0', `--out=${feed}`];
  const { stdout } = await promisify(execFile)(process.execPath, packing, { env: home.env });
  const files = unzipSync(readFileSync(join(feed, 'orvane-kessa-7.9.0.zip')));
  expect(String(Buffer.from(files['licences.txt'] ?? []))).toMatch(
    /noto-sans [\d.]+ \(OFL-1\.1\).*SIL OPEN FONT LICENSE/s,
  );
  const deployment = JSON.parse(readFileSync(join(applicationFolder, '../deployments/local.json'), 'utf8'));
  // The last word that the packing script prints is the public key. The deployment pairs it with
  // the folder just written, as a `file:` URL.
  deployment.updates = { feedUrl: pathToFileURL(feed).href, publicKey: stdout.trim().split(' ').at(-1) };
  const env = { KESSA_DEPLOYMENT: join(home.path, 'deployment.json') };
  writeFileSync(env.KESSA_DEPLOYMENT, JSON.stringify(deployment));
  const versions = join(home.path, 'elsewhere/versions');
  // 7.10.0 is newer than 7.9.0 by number, though not in text order, and its script breaks off in
  // the middle of an expression. `.partial-1` stands for an unfinished installation. Neither may
  // keep the product from starting.
  for (const name of ['7.10.0/app', '.partial-1/app']) mkdirSync(join(versions, name), { recursive: true });
  writeFileSync(join(versions, '7.10.0/app/application.js'), 'export const cut = (');

  const product = await startProduct({ program, home, env, args: ['--user-data-path', join(home.path, 'elsewhere')] });
  expect(product.output).toContain('7.10.0 was passed over');
  const bus = await watchBus(product);
  await bus.ask('updater:update-check-request', {}, isOutcome);
  expect((await bus.ask('updater:download-update', undefined, isOutcome)).type).toBe('updater:update-downloaded');
  // Installing ends the process that should answer, so a rejection is expected here.
  await product.notify('updater:install-update').catch(() => {});

  await vi.waitUntil(() => product.output.includes('Running the installed update 7.9.0'), { timeout: 45_000 });
  await product.ready();

  const failures = join(versions, '7.9.0/failed-starts');
  // Two failed starts are on record, and the version is still run. The file has to disappear after
  // the start that works.
  writeFileSync(failures, 'once\ntwice\n');
  const beside = await startProduct({
    program,
    home,
    env,
    args: ['--user-data-path', join(home.path, 'elsewhere'), '-m'],
  });
  expect(beside.output).toContain('Running the installed update 7.9.0');
  await expect.poll(() => existsSync(failures)).toBe(false);
});
