import type { Rectangle } from '../api/geometry';
import { WindowShape } from '../x11/window-shape';
import { words, type XServer } from '../x11/x-server';

const framesPerSecond = 15;
const normalState = 1;

/**
 * The browser can be handed a window without asking the user, but no screen. This window shows what a screen shows,
 * and nobody sees or hits it. It lasts as long as its connection.
 * @param area Asked for each frame; nothing once the screen is gone.
 */
export async function openMirror(x: XServer, area: () => Rectangle | undefined) {
  const { client, root, atoms } = x;
  const composite = await x.composite();
  let shown = area();
  if (!composite || !shown) throw new Error("This screen can't be shared");

  const window = client.AllocID();
  const context = client.AllocID();
  client.CreateWindow(window, root, shown.x, shown.y, 1, 1, 0, 0, 0, 0, { overrideRedirect: 1 });
  client.CreateGC(context, window, { subwindowMode: 1, graphicsExposures: 0 });
  client.ChangeProperty(0, window, atoms.WM_STATE, atoms.WM_STATE, 32, words(normalState, 0));
  const makeInvisible = () =>
    client.ChangeProperty(0, window, atoms._NET_WM_WINDOW_OPACITY, atoms.CARDINAL, 32, words(0));
  // Under a compositor the redirection is refused, and the opacity hides it.
  makeInvisible();
  composite.RedirectWindow(window, 1);
  new WindowShape(x, window).passClicks(true);
  client.LowerWindow(window);
  client.MapWindow(window);
  // marco only sees the opacity change, and not before it knows the window.
  await x.windowManagerDone();
  makeInvisible();
  client.MoveResizeWindow(window, shown.x, shown.y, shown.width, shown.height);

  const timer = setInterval(() => {
    const now = area();
    if (!now) {
      clearInterval(timer);
      client.DestroyWindow(window);
      return;
    }
    if (JSON.stringify(now) !== JSON.stringify(shown))
      client.MoveResizeWindow(window, now.x, now.y, now.width, now.height);
    shown = now;
    client.CopyArea(root, window, context, now.x, now.y, 0, 0, now.width, now.height);
  }, 1000 / framesPerSecond);
  return { window, stop: () => clearInterval(timer) };
}
