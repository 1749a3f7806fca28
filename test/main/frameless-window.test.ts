/*
 * Drives the main window on a desktop with a real pointer and checks where the window ends up. A
 * shared helper starts the product from a stored window state and returns functions that move the
 * pointer, wait for bounds and read the hovered element. The tests press, move and release the
 * button themselves and wait for the new bounds before releasing, since a later drag begins where
 * the window was left. The last test reads the icons that the windows hand to the desktop.
 */
import { expect, test } from 'vitest';
import type { Rectangle } from '../../src/shell/api/geometry';
import { useDesktop } from '../support/desktop';
import { startProduct, type WindowReport } from '../support/product';
import { openLoginWindow, signInButton } from '../support/sign-in';

const desktop = useDesktop();

const place = { x: 210, y: 130, width: 900, height: 750 };
const screen = { x: 0, y: 0, width: 1600, height: 1000 };

async function start(flags = {}) {
  const state = { position: [place.x, place.y], size: [place.width, place.height], ...flags };
  const product = await startProduct({ desktop, stored: { 'main-window-state': JSON.stringify(state) } });
  const host = await product.hostPage();
  await host.waitForSelector(signInButton);
  const { nativeId } = await product.mainWindow();
  // Matches come in document order, so the last one is the innermost element under the pointer.
  const hovered = () => host.evaluate<string>('[...document.querySelectorAll(":hover")].at(-1)?.className ?? "none"');

  return {
    product,
    host,
    hovered,
    async expectAt(bounds: Rectangle) {
      await expect.poll(() => desktop.window(nativeId)).toMatchObject({ onScreen: true, bounds });
      await expect.poll(() => host.evaluate('[innerWidth, innerHeight]')).toEqual([bounds.width, bounds.height]);
    },
    /** Moves the real pointer until the page has it there. */
    async point(x: number, y: number) {
      await host.evaluate(
        'addEventListener("mousemove", (move) => (self.pointer = [move.screenX, move.screenY]), true)',
      );
      await expect
        .poll(async () => {
          // Coming from one pixel below causes a move event even if the pointer is already at the
          // target.
          await desktop.run('xdotool', 'mousemove', x, y + 1, 'mousemove', x, y);
          return host.evaluate('self.pointer');
        })
        .toEqual([x, y]);
    },
  };
}

test('edges and corners resize the main window down to its minimum, and the opposite ones stay', async () => {
  const { host, point, expectAt } = await start();
  await expectAt(place);
  // Whatever covers the page, such as a dialog's backdrop.
  await host.evaluate(`{
    const cover = document.body.appendChild(document.createElement('div'));
    cover.popover = 'manual';
    cover.style.cssText = 'width: 100%; height: 100%';
    cover.showPopover();
  }`);

  // Each row starts from the bounds of the row before. In the first, the right edge is at 210 +
  // 900 = 1110, so a press at 1108 dragged by 100 gives a width of 1000, and the 60 pixels
  // downwards don't count. In the last, the right and bottom edges stay at 1250 and 910 while the
  // size stops at 700 by 720, which puts the corner at 550, 190.
  for (const [from, to, bounds] of [
    [[1108, 500], [1208, 560], { x: 210, y: 130, width: 1000, height: 750 }],
    [[211, 500], [161, 400], { x: 160, y: 130, width: 1050, height: 750 }],
    [[600, 131], [640, 101], { x: 160, y: 100, width: 1050, height: 780 }],
    [[1200, 878], [1240, 908], { x: 160, y: 100, width: 1090, height: 810 }],
    [[161, 108], [1000, 600], { x: 550, y: 190, width: 700, height: 720 }],
  ] as const) {
    await point(from[0], from[1]);
    await desktop.run('xdotool', 'mousedown', 1, 'mousemove', ...to);
    await expectAt(bounds);
    await desktop.run('xdotool', 'mouseup', 1);
  }
});

test('maximized, its corner is the close button, and its title bar restores it under the pointer', async () => {
  const { point, hovered, expectAt } = await start({ maximized: true });
  await expectAt(screen);
  await point(1599, 0);
  expect(await hovered()).toContain('win-btn-close');

  // A hand that trembles in a double click moves nothing.
  await point(800, 12);
  await desktop.run('xdotool', 'mousedown', 1, 'mousemove', 801, 13, 'mouseup', 1);
  await point(400, 12);
  await expectAt(screen);

  // The press at 400 is a quarter of the way across 1600 pixels, and the restored window keeps
  // that share: 420 - 900 / 4 = 195. Vertically the pointer stays 12 pixels below the top, so 62
  // gives 50.
  await desktop.run('xdotool', 'mousedown', 1, 'mousemove', 420, 62);
  await expectAt({ ...place, x: 420 - place.width / 4, y: 50 });
  await desktop.run('xdotool', 'mousemove', 725, 112);
  await expectAt({ ...place, x: 500, y: 100 });
  await desktop.run('xdotool', 'mouseup', 1);

  await point(1398, 400);
  await desktop.run('xdotool', 'mousedown', 1, 'mousemove', 1448, 400);
  await expectAt({ ...place, x: 500, y: 100, width: 950 });
  await desktop.run('xdotool', 'mouseup', 1);
});

test("the taskbar gets the product's icon, sharp, also for the provider's login page", async () => {
  const { product } = await start();
  await openLoginWindow(product);
  const windows = (await product.get<WindowReport[]>('windows')).filter(({ skipTaskbar }) => !skipTaskbar);
  expect(windows).toHaveLength(2);

  for (const { nativeId } of windows) {
    const icon = async () => {
      const listed = await desktop.run('xprop', '-id', nativeId, '-notype', '32c', '_NET_WM_ICON');
      const words = listed.match(/\d+/g)?.map(Number) ?? [];
      // The property lists width, height and pixels for one icon after another, so the last 2 +
      // 128 * 128 numbers are a final icon of 128 by 128. The pixel read below is in row 110,
      // column 64.
      const [width, , ...pixels] = words.slice(-2 - 128 * 128);
      return { width, corner: pixels[0], ground: pixels[110 * 128 + 64]?.toString(16) };
    };
    await expect.poll(icon).toEqual({ width: 128, corner: 0, ground: 'ff0b5d7a' });
  }
});
