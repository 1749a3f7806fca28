import { randomUUID } from 'node:crypto';
import type { Size } from '../api/geometry';
import type { Browser } from '../browser/browser';
import { nextTarget } from '../browser/control-extension';
import type { Displays } from '../desktop/displays';
import { catchWindow } from '../x11/catch-window';
import { showWindowIcon } from '../x11/window-icon';
import type { XServer } from '../x11/x-server';
import { XWindow } from '../x11/x-window';
import { type HeadlessFocus, HeadlessWindow } from './headless-window';
import type { NativeListener, NativeWindow } from './window-state';

interface OpenedWindow {
  native: NativeWindow;
  targetId: string;
  redrawIcon?(overlay?: string): void;
}

/** Makes blank native windows, which stay hidden until a state is applied to them. */
export class WindowOpener {
  private readonly headlessFocus: HeadlessFocus = {};
  /** One at a time: a new X window doesn't tell which request it answers. */
  private latest: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly browser: Browser,
    private readonly x: XServer | undefined,
    private readonly displays: Displays,
  ) {}

  open(size: Size, icon: string | undefined, listener: NativeListener): Promise<OpenedWindow> {
    const opened = this.latest.then(async () => {
      const { x, displays } = this;
      const { connection, control } = this.browser;
      const open = () => this.openPopup(size);
      const { result, id } = x ? await catchWindow(x, `crx_${control.id}`, open) : { result: await open(), id: 0 };
      const native =
        x && id
          ? new XWindow(x, id, () => displays.scale, listener)
          : new HeadlessWindow(connection.browser, result.windowId, this.headlessFocus, listener.hinted);
      const redrawIcon =
        icon && native instanceof XWindow ? showWindowIcon(control, icon, (words) => native.setIcon(words)) : undefined;
      return { native, targetId: result.targetId, redrawIcon };
    });
    this.latest = opened.catch(() => {});
    return opened;
  }

  private async openPopup(size: Size): Promise<{ windowId: number; targetId: string }> {
    const { connection, control } = this.browser;
    // The browser refuses a new window that isn't mostly on a screen.
    const { x: left, y: top, ...room } = this.displays.realWorkArea;
    const width = Math.min(size.width, room.width);
    const height = Math.min(size.height, room.height);
    const url = `about:blank#${randomUUID()}`;
    const options = { type: 'popup', url, left, top, width, height, focused: false };
    const [targetId, windowId] = await Promise.all([
      nextTarget(connection.browser, (target) => target.url === url),
      control.evaluate<number>(`chrome.windows.create(${JSON.stringify(options)}).then(({ id }) => id)`),
    ]);
    return { windowId, targetId };
  }
}
