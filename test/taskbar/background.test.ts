/*
 * Follows the main window between screen, taskbar and tray, along with its icon, the screen lock
 * and the start at login. What the user would see is read from the X desktop with `desktop.window`
 * and `xprop`, and the rest from the product's tray report, its log and its files. Input goes in
 * as real pointer and key events, as clicks in the host page, or as notifications. Desktop, panel
 * and product answer in their own time, so nearly every expectation is polled.
 */
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { startOtherProgram } from '../popup/popup-stage';
import { useDesktop } from '../support/desktop';
import { Home } from '../support/home';
import { startPanel, startSessionBus } from '../support/panel';
import { type RunningProduct, startProduct, useEmptyHostPage } from '../support/product';
import { signIn } from '../support/sign-in';
import { openTab, startSignedIn } from '../support/signed-in';

interface TrayReport {
  tooltip: string;
  menu: { label: string }[];
}

const desktop = useDesktop();
const program = useEmptyHostPage();
/**
 * Gives a function, so that `expect.poll` asks anew each time. The report is undefined while there
 * is no tray icon.
 */
const trayOf = (product: RunningProduct) => () => product.get<TrayReport | undefined>('tray');

test('a window closed into the background keeps its button until a panel shows the icon, which opens and quits', async () => {
  const home = new Home();
  // The bus must run before the product and the panel start, since its address reaches them
  // through `home.env`.
  await startSessionBus(home);
  const product = await startProduct({ program, home, desktop });
  const { nativeId } = await product.mainWindow();
  const seen = () => desktop.window(nativeId);
  const inBackground = { onScreen: false, states: [] };
  const pointAt = (x: number, y: number, ...then: (string | number)[]) =>
    desktop.run('xdotool', 'mousemove', x, y, ...then);
  // Takes a window for the menu when its height has two digits from 40 on, or three: `200x64`
  // matches, while `200x32`, as high as the panel is configured, doesn't. When `xdotool` fails,
  // that counts as no menu yet, and the poll goes on.
  const menuShows = () =>
    desktop.run('xdotool', 'search', '--onlyvisible', '--class', 'wrapper', 'getwindowgeometry', '%@').then(
      (all) => /x([4-9]\d|\d{3})$/m.test(all),
      () => false,
    );
  // `place` counts from 1, as the first Down selects the first entry. The keys must wait for the
  // menu, or they would go to whatever has the focus.
  async function choose(place: number): Promise<void> {
    await pointAt(16, 16, 'click', 3);
    await expect.poll(menuShows).toBe(true);
    await desktop.run('xdotool', 'key', ...Array(place).fill('Down'), 'Return');
  }

  await product.notify('chat:unread-chats', 3);
  await product.send('settings:runInBackgroundChange', true);
  await product.send('window:close');
  // Without a panel the window is merely minimised, which HIDDEN tells. Once the panel has the
  // icon, `inBackground` demands an empty list of states, because `toMatchObject` compares the
  // length of arrays too.
  await expect.poll(seen).toMatchObject({ onScreen: false, states: ['HIDDEN'] });
  startPanel(home, desktop);
  await expect.poll(seen).toMatchObject(inBackground);

  // The panel takes the icon a moment before it draws it.
  await expect
    .poll(() => pointAt(16, 16, 'click', 1).then(seen), { interval: 500 })
    .toMatchObject({ onScreen: true, focused: true, states: [] });
  await product.send('window:close');
  await expect.poll(seen).toMatchObject(inBackground);
  // A message brings the taskbar button back without opening the window. Other states may come
  // with HIDDEN, hence `arrayContaining`.
  await product.notify('chat:chat-message', {});
  await expect.poll(seen).toMatchObject({ onScreen: false, states: expect.arrayContaining(['HIDDEN']) });
  await choose(1);
  await expect.poll(seen).toMatchObject({ onScreen: true, states: [] });
  await choose(2);
  expect(await product.exited).toBe(0);
});

test("the window's icon bears the badge, and a blanked screen counts as locked", async () => {
  const product = await startProduct({ program, desktop });
  const { nativeId } = await product.mainWindow();
  // The length is in bytes: 4104 make 1026 values of 32 bits, enough for the width, the height and
  // 32 × 32 pixels.
  const icon = () => desktop.run('xprop', '-id', nativeId, '-len', 4104, '-f', '_NET_WM_ICON', '32c', '_NET_WM_ICON');
  // Keeps the alpha and the top two bits of each colour, so red must be at least 192, and green
  // and blue below 64: 0xffd02010 passes, 0xffd08010 doesn't. `&` gives a negative number here,
  // which would never equal the constant without `>>> 0`.
  const isRed = (argb: number) => (argb & 0xffc0c0c0) >>> 0 === 0xffc00000;
  // The first piece still holds the property's name and becomes NaN, which `isRed` turns down.
  const hasBadge = async () => (await icon()).split(',').map(Number).some(isRed);
  await product.notify('chat:unread-chats', 1);
  await expect.poll(hasBadge).toBe(true);
  await product.notify('chat:unread-chats', 0);
  await expect.poll(hasBadge).toBe(false);

  const state = () => product.inHost(({ ipcRenderer }) => ipcRenderer.invoke('desktop-state:get-idle-state', 600));
  await desktop.run('xset', 's', 'activate');
  // The state is asked just once afterwards, so the product must have noticed the blanking by
  // then.
  await expect.poll(() => product.log()).toContain('locked$ emitted, recreating window');
  expect(await state()).toBe('locked');
  await desktop.run('xset', 's', 'reset');
  await expect.poll(state).toBe('active');
});

test('the tray follows the counts, the language and the setting', async () => {
  const { product, host, service } = await startSignedIn('supervisor');
  const tray = trayOf(product);
  const tooltip = async () => (await tray())?.tooltip.split('\n');
  await openTab(host, 'settings');
  const runInBackground = host.getByRole('switch').first();
  await runInBackground.check();
  await expect.poll(tooltip).toEqual(['Orvane Kessa', '1 unread conversation', '1 unread voicemail']);

  // Adds to the counts above: voicemails go from 1 to 2, the call that nobody took becomes a
  // missed one, and the message opens a company conversation. The other conversation count stays
  // at 1.
  await service.control('voicemail');
  await service.control('call');
  await service.control('end-call');
  await service.control('message', { from: 'Nadia Petrov' });
  await expect
    .poll(tooltip)
    .toEqual([
      'Orvane Kessa',
      '1 unread conversation',
      '1 unread company messaging conversation',
      '1 missed call',
      '2 unread voicemails',
    ]);

  await host.selectOption('#language', 'de-DE');
  await expect.poll(tooltip).toContain('1 verpasster Anruf');
  expect((await tray())?.menu).toMatchObject([{ label: 'Öffnen Sie Orvane Kessa' }, { label: 'Beenden Orvane Kessa' }]);

  // With the setting off the icon goes, and the close button ends the product instead of hiding
  // its window.
  await runInBackground.uncheck();
  await expect.poll(tray).toBeUndefined();
  await host.click('.win-btn-close');
  expect(await product.exited).toBe(0);
});

test('a sign-in screen never waits in the background, and takes no focus as it comes up', async () => {
  const other = await startOtherProgram(desktop);
  // The stored state says minimised and in the tray, and the start is an automatic one. Even so,
  // the sign-in screen has to come up.
  const state = { size: [900, 750], position: [50, 50], minimized: true, inTray: true };
  const stored = { 'main-window-state': JSON.stringify(state), callMode: '"webRtc"' };
  const product = await startProduct({ desktop, stored, args: ['--auto-launched-on-startup'] });
  const { nativeId } = await product.mainWindow();
  const main = () => desktop.window(nativeId);
  const comesUp = () => expect.poll(main).toMatchObject({ onScreen: true, focused: false, states: [] });
  await desktop.run('xdotool', 'windowactivate', '--sync', other.id);
  await comesUp();

  await signIn(product);
  await expect.poll(main).toMatchObject({ focused: true });
  // Minimised again and with the focus elsewhere, to see that the refresh brings the window up but
  // leaves the focus where it is.
  await desktop.run('xdotool', 'windowminimize', nativeId, 'windowactivate', '--sync', other.id);
  await expect.poll(main).toMatchObject({ onScreen: false });
  await product.send('updater:refresh');
  await comesUp();
});

test('run at login removes and writes the autostart entry', async () => {
  const { product, host } = await startSignedIn();
  const file = join(product.home.config, 'autostart/orvane-kessa.desktop');
  const entry = () => (existsSync(file) ? readFileSync(file, 'utf8') : 'none');
  await openTab(host, 'settings');
  const runAtLogin = host.getByRole('switch', { name: 'Run at login' });

  // Unchecked first, so that the entry found later can only come from the check, however the
  // switch stood at the start.
  await runAtLogin.uncheck();
  await expect.poll(entry).toBe('none');
  await runAtLogin.check();
  await expect.poll(entry).toMatch(/^Exec=.*main\.js.* --auto-launched-on-startup$/m);
  await runAtLogin.uncheck();
  await expect.poll(entry).toBe('none');
});
