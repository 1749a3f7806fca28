/*
 * Checks where the main window appears after a first start, a restart, a close into the background
 * and an update. A test can put a window state into the store before the start, and restart quits
 * and starts again on the same home, so that the second run reads what the first one stored. The
 * bounds and states are mostly read from the desktop, which tells what is really shown and not
 * just what the application believes.
 */
import { expect, test } from 'vitest';
import type { Rectangle } from '../../src/shell/api/geometry';
import { useDesktop } from '../support/desktop';
import { type ProductOptions, type RunningProduct, startProduct, useEmptyHostPage } from '../support/product';

const program = useEmptyHostPage();
const desktop = useDesktop();

/**
 * A maximized window has to fill exactly this. It also explains the default place: 1400 by 800 in
 * the middle leaves (1600 - 1400) / 2 = 100 at the left and (1000 - 800) / 2 = 100 at the top.
 */
const screen = { x: 0, y: 0, width: 1600, height: 1000 };
/**
 * Neither the default size nor in the middle, so a window found here must have been put here from
 * its stored state.
 */
const place = { x: 210, y: 130, width: 900, height: 750 };

const start = (options?: ProductOptions) => startProduct({ program, desktop, ...options });
const onScreen = async (product: RunningProduct) => desktop.window((await product.mainWindow()).nativeId);
const expectShownAt = (product: RunningProduct, bounds: Rectangle) =>
  expect.poll(() => onScreen(product)).toMatchObject({ onScreen: true, bounds });

/**
 * The store holds text, so the state is JSON within it: place becomes
 * {"position":[210,130],"size":[900,750]}, followed by flags such as maximized.
 */
const storedAt = ({ x, y, width, height }: Rectangle, flags = {}) => ({
  'main-window-state': JSON.stringify({ position: [x, y], size: [width, height], ...flags }),
});

async function restart(product: RunningProduct, args?: string[]): Promise<RunningProduct> {
  // Both runs use one home, so the first must have ended before the second starts. An exit code
  // other than 0 fails the test here.
  expect(await product.quit()).toBe(0);
  return start({ home: product.home, args });
}

test('opens frameless in the middle, and from then on where the user left it', async () => {
  const first = await start();
  await expectShownAt(first, { x: 100, y: 100, width: 1400, height: 800 });
  expect((await onScreen(first)).framed).toBe(false);

  const { nativeId } = await first.mainWindow();
  await desktop.run(
    'xdotool',
    'windowsize',
    nativeId,
    place.width,
    place.height,
    'windowmove',
    nativeId,
    place.x,
    place.y,
  );
  // The quit follows at once, before the change would be stored of itself.
  await expect.poll(async () => (await first.mainWindow()).bounds, { interval: 10 }).toEqual(place);

  await expectShownAt(await restart(first), place);
});

test('comes back maximized, and still knows its normal size when maximizing was the first change', async () => {
  const first = await start({ stored: storedAt(place) });
  await first.inHost(({ windowManagement }) => windowManagement.maximize());
  await expectShownAt(first, screen);

  // The second run shows the window maximized from the start, so the normal bounds have to survive
  // being read and stored again without having been seen.
  const third = await restart(await restart(first));
  await expectShownAt(third, screen);
  expect((await onScreen(third)).states).toContain('MAXIMIZED_VERT');
  expect(await third.inHost(({ windowManagement }) => windowManagement.isMaximized())).toBe(true);

  await third.inHost(({ windowManagement }) => windowManagement.unmaximize());
  await expectShownAt(third, place);
});

// In the first case, x = 2400 lies beyond the 1600 pixels of the screen. The window keeps its size
// of 900 by 750 but goes to 100, 100, which is not the middle for that size.
test.for([
  ['its display is gone', storedAt({ ...place, x: 2400 }), { ...place, x: 100, y: 100 }],
  // With all of its height, it would pass for a window in full screen.
  [
    'the screen has become smaller',
    storedAt({ x: 40, y: 30, width: 2500, height: 1400 }),
    { ...screen, height: screen.height - 1 },
  ],
  [
    'the stored state is damaged',
    { 'main-window-state': '{"size":"large"}' },
    { ...screen, x: 100, y: 100, width: 1400, height: 800 },
  ],
] as const)('opens in view when %s', async ([, stored, bounds]) => {
  await expectShownAt(await start({ stored }), bounds);
});

test('closes into the background, stays there at login, and returns as it was at a second start', async () => {
  const first = await start({ stored: storedAt(place, { maximized: true }) });
  await expectShownAt(first, screen);
  // Has to come before the close, which would otherwise not be expected to leave the application
  // running.
  await first.send('settings:runInBackgroundChange', true);
  await first.send('window:close');
  await expect.poll(async () => (await onScreen(first)).states).toContain('HIDDEN');

  const login = ['--auto-launched-on-startup'];
  // The second of these starts reads what the first one stored, so a start in the background must
  // not spoil the state for the next.
  const atLogin = await restart(await restart(first, login), login);
  // There is no tray here.
  expect(await atLogin.mainWindow()).toMatchObject({ visible: true, minimized: true, skipTaskbar: false });
  expect((await onScreen(atLogin)).onScreen).toBe(false);

  // Electron raises this event in the running instance when another one is started; here it is
  // raised directly.
  await atLogin.raise('app', 'second-instance', ['kessa']);
  await expectShownAt(atLogin, screen);
  await expect.poll(() => atLogin.mainWindow()).toMatchObject({ focused: true, skipTaskbar: false, maximized: true });
  // The size is still that of place although the window fills the screen: what is stored is the
  // normal size, with maximized as a flag beside it.
  await expect
    .poll(() => JSON.parse(atLogin.stored()['main-window-state'] ?? ''))
    .toMatchObject({ inTray: false, minimized: false, maximized: true, size: [place.width, place.height] });
});

test('a hidden window leaves the taskbar, and a click on a notification brings it to the front', async () => {
  const product = await start({ stored: storedAt(place, { maximized: true }) });
  await expectShownAt(product, screen);
  await product.send('window:hide');
  await expect.poll(() => product.mainWindow()).toMatchObject({ visible: false, minimized: true, skipTaskbar: true });

  await product.notify('notifications:open-chat');
  await expect.poll(() => onScreen(product)).toMatchObject({ onScreen: true, focused: true, bounds: screen });
  expect((await onScreen(product)).states.toSorted()).toEqual(['MAXIMIZED_HORZ', 'MAXIMIZED_VERT']);
});

test('starts minimized once after an update, and shown when the user starts it', async () => {
  const updated = await start({ stored: { ...storedAt(place, { minimized: true }), 'launched-by-updater': 'true' } });
  await expect.poll(async () => (await onScreen(updated)).states).toEqual(['HIDDEN']);

  // The home is the same, so this passes only if the updater's mark does not hold the window back
  // a second time.
  await expectShownAt(await restart(updated), place);
});
