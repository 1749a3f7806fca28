/*
 * Stands in for the shell's windows, displays and session in tests, with all state held in memory.
 * windows.create() makes a FakeWindow with its FakePage and lists it in windows.made, where a test
 * can find it, raise events on it and read the messages that its page received. Methods change
 * fields such as bounds or visible at once; only close(), fullScreen() and destroy() raise events
 * by themselves. The list of windows and the media grants are shared between tests, so both are
 * reset after each one.
 */
import { EventEmitter } from 'node:events';
import { afterEach, vi } from 'vitest';
import type { Cookie, Display, Rectangle, WindowOptions } from '#shell';
import * as base from '../../testing/fake-shell';

// The fake shell, with windows and displays: `vi.mock('#shell', () => import('../testing/fake-windows'))`.

export const { messages } = base;

/**
 * The work area equals the bounds, as if no taskbar or dock took up space.
 */
export const displayAt = (id: string, x: number, width = 1920, height = 1080): Display => {
  const bounds = { x, y: 0, width, height };
  return { id, bounds, workArea: bounds, size: { width, height } };
};

export const app = Object.assign(new EventEmitter(), base.app, { systemVersion: '10.0', quit: vi.fn() });

export const desktop = Object.assign(new EventEmitter(), {
  displays: () => [displayAt('1', 0), displayAt('2', 1920, 2560, 1440)],
  primaryDisplay: () => displayAt('1', 0),
  // Takes the last display whose left edge isn't beyond x. An x of 300 gives display 1 and an x of
  // 2000 gives display 2, which starts at 1920. A negative x finds none, and y plays no part.
  displayMatching: ({ x }: Rectangle) => desktop.displays().findLast(({ bounds }) => bounds.x <= x),
  compositionEnabled: vi.fn(() => true),
});

export const session = {
  /** One entry for each permission that hasn't been taken back. */
  mediaGrants: new Set<{ origin: string }>(),
  allowMedia(origin: string) {
    // A new object for each call, so two grants for one origin count as two entries, and each
    // returned function takes back only its own.
    const grant = { origin };
    session.mediaGrants.add(grant);
    return () => void session.mediaGrants.delete(grant);
  },
  setHeaders: vi.fn(async (_headers: Record<string, string>) => {}),
  cookies: { list: vi.fn(async (): Promise<Cookie[]> => []), remove: vi.fn(async () => {}) },
};

class Raising extends EventEmitter {
  /** @returns False when a listener prevented it. */
  raise(name: string, ...values: unknown[]): boolean {
    // Listeners run synchronously inside emit(), so the flag is final when it is read below.
    // Without listeners the result is true.
    const event = { defaultPrevented: false, preventDefault: () => (event.defaultPrevented = true) };
    this.emit(name, event, ...values);
    return !event.defaultPrevented;
  }
}

class FakePage extends Raising {
  url = '';
  /** Each message as its channel and its arguments. */
  readonly received: unknown[][] = [];
  /**
   * The address changes at once, but the promise never settles. Code that waits for a load sees
   * neither success nor failure, and a test has to raise the page's events itself.
   */
  readonly load = vi.fn((url: string, _options?: { headers?: object }) => {
    this.url = url;
    return new Promise<void>(() => {});
  });

  constructor(readonly id: number) {
    super();
  }

  readonly send = (...message: unknown[]) => this.received.push(message);
  /**
   * Leaves the origin out, so the message is recorded just as one from send().
   */
  readonly sendToOrigin = (_origin: string, ...message: unknown[]) => this.send(...message);
  onNewWindow(): void {}
}

export class FakeWindow extends Raising {
  /**
   * Read before create() adds this window to the list, so the first window of a test has page id
   * 100 and the second 101.
   */
  readonly page = new FakePage(windows.made.length + 100);
  /** Speaks as the window's page. */
  readonly script = base.messagesFrom((): object => ({ page: this.page, window: this }));
  bounds: Rectangle;
  visible: boolean;
  destroyed = false;
  focused = false;
  minimized = false;
  maximized = false;
  isFullScreen = false;
  ignoresMouse = false;
  level?: string;

  constructor(readonly options: WindowOptions & { label?: string }) {
    super();
    const { x = 300, y = 200, width = 800, height = 600, show = true } = options;
    this.bounds = { x, y, width, height };
    this.visible = show;
  }

  readonly getBounds = () => this.bounds;
  readonly getSize = () => [this.bounds.width, this.bounds.height];
  readonly setBounds = (changes: Partial<Rectangle>) => (this.bounds = { ...this.bounds, ...changes });
  readonly setPosition = (x: number, y: number) => this.setBounds({ x, y });
  readonly setSize = (width: number, height: number) => this.setBounds({ width, height });
  /**
   * Shares the function of setSize, so content and window have the same size here. Fields are set
   * in their written order, hence setSize has to stand above.
   */
  readonly setContentSize = this.setSize;
  readonly show = () => (this.visible = true);
  readonly showInactive = this.show;
  readonly hide = () => (this.visible = false);
  readonly focus = () => (this.focused = true);
  readonly minimize = () => (this.minimized = true);
  readonly restore = () => (this.minimized = false);
  readonly maximize = () => (this.maximized = true);
  readonly unmaximize = () => (this.maximized = false);
  readonly ignoreMouse = (flag: boolean) => (this.ignoresMouse = flag);
  readonly alwaysOnTop = (_flag: boolean, level?: string) => (this.level = level);
  /**
   * Raises the event but destroys nothing; a test that wants the window gone calls destroy(). The
   * result is false only when a listener prevented the closing.
   */
  readonly close = () => this.destroyed || this.raise('close');
  readonly center = vi.fn();
  readonly setMinimumSize = vi.fn();
  readonly allow = vi.fn();
  readonly showTitleBarButtons = vi.fn();
  readonly onAllWorkspaces = vi.fn();
  readonly setMenu = vi.fn();

  /**
   * The flag changes immediately, while the event follows in a microtask, after the calling code
   * has finished its synchronous part.
   */
  fullScreen(flag: boolean): void {
    this.isFullScreen = flag;
    queueMicrotask(() => this.raise(flag ? 'enter-full-screen' : 'leave-full-screen'));
  }

  destroy(): void {
    if (this.destroyed) return;
    // Set before the events, so that listeners already see a destroyed window and a repeated call
    // from one of them does nothing. The page's event comes before the window's.
    this.destroyed = true;
    this.page.raise('destroyed');
    this.raise('closed');
  }
}

export const windows = {
  made: [] as FakeWindow[],
  create(options: WindowOptions): FakeWindow {
    const window = new FakeWindow(options);
    windows.made.push(window);
    return window;
  },
};

// Page ids count from 100 again afterwards, because they derive from the length of this list.
afterEach(() => {
  windows.made = [];
  session.mediaGrants.clear();
  vi.clearAllMocks();
});
