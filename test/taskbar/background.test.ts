import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { useDesktop } from '../support/desktop';
import { launchProduct, type RunningProduct, startProduct } from '../support/product';
import { openTab, startSignedIn } from '../support/signed-in';

interface TrayReport {
  image: string;
  tooltip: string;
  menu: { label: string }[];
}

const desktop = useDesktop();
const trayOf = (product: RunningProduct) => () => product.get<TrayReport | undefined>('tray');

test('a window closed into the background returns by the tray or a second start, and the tray quits', async () => {
  const { product, host } = await startSignedIn('user', { desktop });
  const tray = trayOf(product);
  const { nativeId } = await product.mainWindow();
  const seen = () => desktop.window(nativeId);
  expect(await tray()).toBeUndefined();
  await openTab(host, 'settings');
  await host.getByRole('switch', { name: 'Run in background' }).check();
  await expect.poll(tray).toMatchObject({ tooltip: 'Orvane Kessa' });
  expect(existsSync(String((await tray())?.image))).toBe(true);

  for (const bringBack of [
    () => product.raise('tray', 'click'),
    () => product.raise('tray', 'menu', 'Open Orvane Kessa'),
    () => launchProduct({ home: product.home, desktop }).exited,
  ]) {
    await host.click('.win-btn-close');
    await expect.poll(seen).toMatchObject({ onScreen: false, states: expect.arrayContaining(['SKIP_TASKBAR']) });
    await bringBack();
    await expect
      .poll(seen)
      .toMatchObject({ onScreen: true, focused: true, states: expect.not.arrayContaining(['SKIP_TASKBAR']) });
  }

  await host.click('.win-btn-close');
  await expect.poll(seen).toMatchObject({ onScreen: false });
  await product.raise('tray', 'menu', 'Quit Orvane Kessa');
  expect(await product.exited).toBe(0);

  const next = await startProduct({ home: product.home, desktop });
  await expect.poll(() => next.mainWindow()).toMatchObject({ visible: true, minimized: false, skipTaskbar: false });
  await expect.poll(trayOf(next)).toBeDefined();
}, 180_000);

test('the tray follows the counts, the language and the setting', async () => {
  const { product, host, service } = await startSignedIn('supervisor');
  const tray = trayOf(product);
  const tooltip = async () => (await tray())?.tooltip.split('\n');
  await openTab(host, 'settings');
  const runInBackground = host.getByRole('switch').first();
  await runInBackground.check();
  await expect.poll(tooltip).toEqual(['Orvane Kessa', '1 unread conversation', '1 unread voicemail']);

  await service.control('voicemail');
  await service.control('call');
  await service.control('end-call');
  await expect.poll(tooltip).toEqual(['Orvane Kessa', '1 unread conversation', '1 missed call', '2 unread voicemails']);

  await host.selectOption('#language', 'de-DE');
  await expect.poll(tooltip).toContain('1 verpasster Anruf');
  expect((await tray())?.menu).toMatchObject([{ label: 'Öffnen Sie Orvane Kessa' }, { label: 'Beenden Orvane Kessa' }]);

  await runInBackground.uncheck();
  await expect.poll(tray).toBeUndefined();
  await host.click('.win-btn-close');
  expect(await product.exited).toBe(0);
});

test('run at login removes and writes the autostart entry', async () => {
  const { product, host } = await startSignedIn();
  const file = join(product.home.config, 'autostart/orvane-kessa.desktop');
  const entry = () => (existsSync(file) ? readFileSync(file, 'utf8') : 'none');
  await openTab(host, 'settings');
  const runAtLogin = host.getByRole('switch', { name: 'Run at login' });

  await runAtLogin.uncheck();
  await expect.poll(entry).toBe('none');
  await runAtLogin.check();
  await expect.poll(entry).toMatch(/^Exec=.*main\.js.* --auto-launched-on-startup$/m);
  await runAtLogin.uncheck();
  await expect.poll(entry).toBe('none');
});
