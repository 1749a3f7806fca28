import { randomUUID } from 'node:crypto';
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
  /** The first window comes unasked, so that its page's process starts while the application prepares what to show. */
  private first?: ReturnType<typeof this.openBlank>;
  /** One at a time: a new X window doesn't tell which request it answers. */
  private latest: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly browser: Browser,
    private readonly x: XServer | undefined,
    private readonly displays: Displays,
  ) {
    this.first = this.openBlank();
  }

  async open(icon: string | undefined, listener: NativeListener): Promise<OpenedWindow> {
    const { x, displays } = this;
    const { connection, control } = this.browser;
    const blank = this.first ?? this.openBlank();
    this.first = undefined;
    const { result, id } = await blank;
    const native =
      x && id
        ? new XWindow(x, id, displays, listener)
        : new HeadlessWindow(connection.browser, result.windowId, this.headlessFocus, listener.hinted);
    const redrawIcon =
      icon && native instanceof XWindow ? showWindowIcon(control, icon, (words) => native.setIcon(words)) : undefined;
    return { native, targetId: result.targetId, redrawIcon };
  }

  private openBlank() {
    const { x, browser } = this;
    const open = () => this.openPopup();
    const opened = this.latest.then(async () =>
      x ? catchWindow(x, `crx_${browser.control.id}`, open) : { result: await open(), id: undefined },
    );
    this.latest = opened.catch(() => {});
    return opened;
  }

  private async openPopup(): Promise<{ windowId: number; targetId: string }> {
    const { connection, control } = this.browser;
    const url = `about:blank#${randomUUID()}`;
    // It shows for a moment before we can hide it.
    const place = { left: 0, top: 0, width: 1, height: 1 };
    const options = { type: 'popup', url, state: 'normal', focused: false, ...place };
    const [targetId, windowId] = await Promise.all([
      nextTarget(connection.browser, (target) => target.url === url),
      control.evaluate<number>(`chrome.windows.create(${JSON.stringify(options)}).then(({ id }) => id)`),
    ]);
    return { windowId, targetId };
  }
}
