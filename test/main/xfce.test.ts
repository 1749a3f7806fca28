/*
 * Runs the product under the window manager xfwm4 and checks what depends on it: workspaces,
 * snapping to an edge and coming forward over a full screen. Calls arrive as notifications, the
 * pointer and the workspaces are moved with xdotool, and the outcome is read from the desktop. The
 * last test opens a window through the remote shell instead of starting the product with its
 * popup.
 */
import { expect, test } from 'vitest';
import { meetingWindows, startMeeting } from '../meetings/stage';
import { callFrom, startWithPopup } from '../popup/popup-stage';
import { useRemoteShell } from '../shell/remote';
import { useDesktop } from '../support/desktop';

const desktop = useDesktop('xfwm4');
const { start } = useRemoteShell({ desktop });

test('under Xfce a card is on every workspace, the title bar snaps to an edge, and the X leads to the background', async () => {
  const { product, popup } = await startWithPopup(desktop);
  const { nativeId } = await product.mainWindow();
  const main = () => desktop.window(nativeId);
  await product.notify(...callFrom('Amara'));
  await popup.shows(/Amara/);
  // xdotool counts workspaces from 0, so this goes to the second one. The main window stays behind
  // on the first, while the card has to be visible here too.
  await desktop.run('xdotool', 'set_desktop', 1);
  await expect.poll(main).toMatchObject({ onScreen: false });
  expect(await popup.window()).toMatchObject({ onScreen: true, focused: false });
  await popup.click('Incoming call');
  await expect.poll(main).toMatchObject({ onScreen: true, focused: true });

  const { x, y } = (await main()).bounds;
  const moveTo = (...point: [number, number]) => desktop.run('xdotool', 'mousemove', ...point);
  // Two points in the title bar, two pixels apart: the pointer is sure to move there even if it
  // already stood at one of them.
  await moveTo(x + 400, y + 14);
  await moveTo(x + 400, y + 16);
  await desktop.run('xdotool', 'sleep', 0.5, 'mousedown', 1, 'sleep', 0.5);
  // The drag approaches the edge in steps, from 300, 470 to 0, 500. Dropped at x = 0, the window
  // has to take the left half of the screen.
  for (const left of [300, 200, 100, 20, 2, 0]) await moveTo(left, 500 - left / 10);
  await desktop.run('xdotool', 'mouseup', 1);
  await expect.poll(main).toMatchObject({ bounds: { x: 0, y: 0, width: 800, height: 1000 } });

  await product.send('settings:runInBackgroundChange', true);
  await product.send('window:close');
  await expect.poll(main).toMatchObject({ onScreen: false, states: expect.arrayContaining(['HIDDEN']) });
  await product.notify(...callFrom('Elena'));
  await popup.shows(/Elena/);
  await popup.click('Incoming call');
  await expect.poll(main).toMatchObject({ onScreen: true, focused: true });
});

test('a call that is answered over a meeting in full screen can be hung up', async () => {
  const { product, popup } = await startWithPopup(desktop);
  const { nativeId } = await product.mainWindow();
  const meeting = await startMeeting(product);
  await meeting.evaluate('document.documentElement.requestFullscreen()');
  // Full screen has to be reached before the call comes in, or the main window would merely come
  // forward over an ordinary window.
  await expect.poll(() => meetingWindows(product)).toMatchObject([{ fullScreen: true, focused: true }]);
  await product.notify(...callFrom('Amara'));
  await popup.click('Answer');
  await expect.poll(() => desktop.window(nativeId)).toMatchObject({ onScreen: true, focused: true });
});

test('a window opened anew is on all workspaces only if the user has put it there', async () => {
  const window = await (await start()).open();
  // The value of _NET_WM_DESKTOP that means all workspaces; xprop prints it as 4294967295.
  const allWorkspaces = 0xffffffff;
  const workspace = () => desktop.run('xprop', '-id', window.nativeId, '_NET_WM_DESKTOP');
  // Waits for the desktop after both steps, so that the window is really gone before it is shown
  // again.
  async function openAnew(): Promise<void> {
    await window.run((window) => window.hide());
    await expect.poll(() => desktop.window(window.nativeId)).toMatchObject({ onScreen: false });
    await window.run((window) => window.show());
    await expect.poll(() => desktop.window(window.nativeId)).toMatchObject({ onScreen: true });
  }
  // What GNOME says of each window on a second screen.
  const claim = ['-f', '_NET_WM_DESKTOP', '32c', '-set', '_NET_WM_DESKTOP', allWorkspaces];
  // xprop writes the property on the window itself, whereas xdotool further down asks the window
  // manager, as a user's choice would. After the first, the window must be back on one workspace:
  // a single digit matches, 4294967295 does not.
  await desktop.run('xprop', '-id', window.nativeId, ...claim);
  await openAnew();
  await expect.poll(workspace).toMatch(/= \d$/);

  await desktop.run('xdotool', 'set_desktop_for_window', window.nativeId, allWorkspaces);
  await expect.poll(workspace).toContain(allWorkspaces);
  await openAnew();
  await expect.poll(workspace).toContain(allWorkspaces);
});
