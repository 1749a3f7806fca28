import x11 from 'x11';
import { commandLineOf } from '../browser/browser-process';
import type { Displays } from '../desktop/displays';
import type { XServer } from '../x11/x-server';

const { PropertyChange, SubstructureNotify, SubstructureRedirect } = x11.eventMask;

/**
 * The browser's bar "… is sharing a window" would lie over the lower buttons of a large window, and a page in full
 * screen over it. It goes to the middle of the display's upper edge, where the window manager leaves it alone.
 *
 * @param x A connection that ends with the sharing.
 */
export function placeSharingBar(x: XServer, displays: Displays, profileFolder: string): void {
  const { client, root, atoms } = x;
  const seen = new Set<number>();

  async function look(): Promise<void> {
    for (const window of (await x.list(root, '_NET_CLIENT_LIST')) ?? []) {
      if (seen.has(window)) continue;
      seen.add(window);
      const [pids, windowClass, size] = await Promise.all([
        x.list(window, '_NET_WM_PID'),
        x.property(window, 'WM_CLASS'),
        x.sizeOf(window),
      ]);
      // All others of the browser have a class.
      const isOurs = pids?.[0] && commandLineOf(pids[0]).includes(profileFolder);
      if (isOurs && !windowClass?.length && size) raise(window, size.width);
    }
  }

  function raise(bar: number, width: number): void {
    const area = displays.areaOf(displays.primary);
    client.UnmapWindow(bar);
    const notice = { name: 'UnmapNotify', event: root, wid: bar, fromConfigure: false };
    client.SendEvent(root, 0, SubstructureRedirect | SubstructureNotify, notice);
    void x.windowManagerDone().then(() => {
      client.ChangeWindowAttributes(bar, { overrideRedirect: 1 });
      client.MoveWindow(bar, area.x + Math.round((area.width - width) / 2), area.y);
      client.MapWindow(bar);
      client.RaiseWindow(bar);
    });
  }

  x.listen(({ name, atom }) => name === 'PropertyNotify' && atom === atoms._NET_CLIENT_LIST && void look());
  client.ChangeWindowAttributes(root, { eventMask: PropertyChange });
  void look();
}
