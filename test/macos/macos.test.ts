import { existsSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import type { MenuItem } from '../../src/shell/api/menu';
import { watchBus } from '../support/bus';
import { useDesktop } from '../support/desktop';
import { Home } from '../support/home';
import { type RunningProduct, startProduct, useEmptyHostPage, type WindowReport } from '../support/product';
import { serviceOf } from '../support/service';
import { openLoginWindow } from '../support/sign-in';
import { openTab, startSignedIn } from '../support/signed-in';

const desktop = useDesktop();
const program = useEmptyHostPage();
const args = ['--shell-platform=darwin'];

const windowAt = async (product: RunningProduct, address: string) =>
  (await product.get<WindowReport[]>('windows')).find(({ url }) => url.includes(address));

test('a call bounces the dock and shows at the top; closing hides, the dock restores; links and the menu work', async () => {
  const { product, service, host } = await startSignedIn('user', { desktop, args });
  const { id } = await product.mainWindow();
  await openTab(host, 'settings');
  await host.getByRole('switch', { name: 'Run in background' }).check();
  expect(await host.getByRole('switch', { name: 'Link to Outlook' }).count()).toBe(0);

  await product.raise(`window.${id}`, 'close');
  await expect.poll(() => product.mainWindow()).toMatchObject({ visible: false, minimized: false });
  await service.control('message', {});
  await service.control('call', {});
  await (await product.page('/notifications/')).getByRole('button', { name: 'Answer' }).waitFor();
  await expect
    .poll(() => product.get('dock'))
    .toEqual({ bounces: ['critical'], badge: expect.stringMatching(/^\d+$/) });
  await expect
    .poll(() => windowAt(product, '/notifications/'))
    .toMatchObject({ visible: true, focused: false, level: 'screen-saver', bounds: { y: 16, width: 400 } });

  await product.raise('app', 'activate');
  await expect.poll(() => product.mainWindow()).toMatchObject({ visible: true, focused: true });
  expect(await product.get('dock')).toMatchObject({ bounces: [] });

  await product.set('userDefaults', { AppleActionOnDoubleClick: 'Maximize' });
  await host.dblclick('app-title-bar .bar');
  await expect.poll(() => product.mainWindow()).toMatchObject({ maximized: true });

  expect(await product.raise('app', 'open-url', 'orvane://chat/amara?token=hush')).toBe(false);
  await host.waitForURL(/chat/);

  const [menu] = await product.get<MenuItem[]>('applicationMenu');
  expect(menu?.submenu?.map(({ label }) => label)).toEqual([
    'Close Window',
    'Hide Orvane Kessa',
    'Hide Others',
    'Show All',
    undefined,
    'Troubleshooting',
    'Quit Orvane Kessa',
  ]);
  expect(await product.quit()).toBe(0);
  expect(product.log()).toContain('HANDLE_PROTOCOL_EVENT');
  expect(product.log()).not.toContain('hush');
});

test('the main window opens in full screen as it was left, and leaves it for the login window with its strip', async () => {
  const state = { isFullscreen: true, maximized: false, minimized: false, size: [900, 740], position: [20, 20] };
  const product = await startProduct({ args, stored: { 'main-window-state': JSON.stringify(state) } });
  expect(await product.mainWindow()).toMatchObject({ fullScreen: true });

  const login = await openLoginWindow(product);
  await expect.poll(() => product.mainWindow()).toMatchObject({ fullScreen: false, visible: false });
  expect(await login.locator('#kessa-title-bar').boundingBox()).toMatchObject({ y: 0, height: 31 });

  await login.keyboard.press('Meta+w');
  await expect.poll(() => windowAt(product, '/sign-in/')).toMatchObject({ visible: false });
  await product.raise('app', 'activate');
  await expect.poll(() => windowAt(product, '/sign-in/')).toMatchObject({ visible: true });
  expect(await product.mainWindow()).toMatchObject({ visible: false });
  // The page goes under the key.
  await login.keyboard.press('Meta+q').catch(() => {});
  expect(await product.exited).toBe(0);
});

test('an interface change reaches the host, a destroyed window comes back, and an update keeps it hidden', async () => {
  const home = new Home();
  const env = {
    NODE_OPTIONS: `${home.env.NODE_OPTIONS} --import=${new URL('./pretended-interfaces.js', import.meta.url)}`,
  };
  const product = await startProduct({ program, home, env, args });
  await product.inHost(({ ipcRenderer }) => {
    ipcRenderer.on('network:network-changed', (_event, change) => Object.assign(globalThis, { change }));
    ipcRenderer.send('network:start-listener');
  });
  // Nothing tells when the thread has had its first look, so a change that it may have missed is made again.
  const cable = join(home.path, 'cable');
  const change = vi.waitUntil(
    async () => {
      const heard = await product.inHost(() => Reflect.get(globalThis, 'change'));
      if (existsSync(cable)) rmSync(cable);
      else writeFileSync(cable, '');
      return heard;
    },
    { timeout: 60_000, interval: 8000 },
  );
  expect(await change).toMatchObject({ interfaceName: 'en7' });

  await product.page('/notifications/');
  await product.notify('authentication:on-state-change', 'Authenticated');
  const first = await product.hostPage();
  await Promise.all([first.waitForEvent('close'), product.send('window:destroy').catch(() => {})]);
  await product.raise('app', 'activate');
  await expect.poll(() => product.mainWindow()).toMatchObject({ visible: true });

  await product.send('settings:runInBackgroundChange', true);
  const bus = await watchBus(product);
  const { id: version } = await (await serviceOf(product.userData)).control('update', { seconds: 1 });
  await bus.ask('updater:update-check-request', {}, ({ type }) => type === 'updater:update-check-result');
  await bus.ask('updater:download-update', undefined, ({ type }) => type === 'updater:update-downloaded');
  await product.raise(`window.${(await product.mainWindow()).id}`, 'close');
  await expect.poll(() => product.mainWindow()).toMatchObject({ visible: false });
  await product.notify('updater:install-update').catch(() => {});

  expect(await product.exited).toBe(0);
  await vi.waitUntil(() => product.output.match(/is running\./g)?.length === 2, { timeout: 45_000 });
  expect(product.output).toContain(`Running the installed update ${version}`);
  expect(await product.mainWindow()).toMatchObject({ visible: false });
});
