import type { EventSource } from './events';
import type { Rectangle } from './geometry';
import type { MenuItem } from './menu';
import type { Page, PageId, PageOptions, WindowPage } from './page';

export type WindowId = number & { readonly counts?: 'windows' };

export interface WindowOptions extends Partial<Rectangle> {
  minWidth?: number;
  minHeight?: number;
  /** On the primary display. Also where a window without a position opens. */
  center?: boolean;
  /** Holds until the page gives itself a title. */
  title?: string;
  /** A square image file, for the taskbar. Without one, or if it can't be read, the page's icon shows there. */
  icon?: string;
  /** Shown at creation; by default true. */
  show?: boolean;
  /** With the system's title bar and border; by default true. Without, elements styled `app-region: drag` move the window. */
  frame?: boolean;
  alwaysOnTop?: boolean;
  skipTaskbar?: boolean;
  /** The window is cut to the parts of its page that show something. */
  transparent?: boolean;
  /** It can't have the focus, and while it takes the mouse, it does so also where it is transparent. */
  overlay?: boolean;
  hasShadow?: boolean;
  /**
   * Without it the window manager leaves the window alone: on all workspaces it lies above all others and panels, but not
   * above a locked screen.
   */
  focusable?: boolean;
  largerThanScreen?: boolean;
  movable?: boolean;
  closable?: boolean;
  /** By default true: the user can drag the edges of a window without a frame, too. */
  resizable?: boolean;
  minimizable?: boolean;
  maximizable?: boolean;
  fullScreenable?: boolean;
  /** The system's buttons lie inside the page, which also decides what a double click on its title bar does. */
  titleBarStyle?: 'hiddenInset';
  fullScreen?: boolean;
  /** A click on the inactive window also reaches the page. */
  acceptFirstMouse?: boolean;
  page?: PageOptions;
}

/** What the user may do to a window. */
export type WindowAbilities = Pick<WindowOptions, 'resizable' | 'minimizable' | 'maximizable' | 'fullScreenable'>;

export interface WindowEvents {
  resize: [];
  move: [];
  /** Also when it comes back from being minimized. */
  show: [];
  hide: [];
  minimize: [];
  restore: [];
  maximize: [];
  unmaximize: [];
  /** In the Windows flavour, maximize comes with it. */
  'enter-full-screen': [];
  /** In the Windows flavour, unmaximize comes with it. */
  'leave-full-screen': [];
  focus: [];
  blur: [];
  /** Once, when the first page has loaded. */
  'ready-to-show': [];
  /** *Cancelable.* Comes before the page hears `beforeunload`. */
  close: [];
  closed: [];
}

/**
 * A native window. Reads are synchronous: a command changes what they answer at once, and waits in order until the
 * native window exists. Commands to a destroyed window do nothing.
 */
export interface ShellWindow extends EventSource<WindowEvents> {
  readonly id: WindowId;
  readonly page: WindowPage;
  readonly title: string;
  readonly destroyed: boolean;
  /** Not hidden. A minimized window counts as visible. */
  readonly visible: boolean;
  readonly focused: boolean;
  readonly minimized: boolean;
  readonly maximized: boolean;
  readonly isFullScreen: boolean;

  /** Shows, restores when minimized, and focuses. */
  show(): void;
  showInactive(): void;
  hide(): void;
  /** Restores a minimized window, and leaves a hidden one hidden. */
  focus(): void;
  blur(): void;
  minimize(): void;
  restore(): void;
  maximize(): void;
  unmaximize(): void;
  fullScreen(flag: boolean): void;
  center(): void;
  moveTop(): void;
  /** Asks first: raises close. */
  close(): void;
  /** Never asks: raises only closed. */
  destroy(): void;

  getBounds(): Rectangle;
  /** The bounds to which it returns when it is no longer maximized or in full screen. */
  getNormalBounds(): Rectangle;
  /** Also ends being maximized or in full screen. The system's frame lies outside the bounds. */
  setBounds(bounds: Partial<Rectangle>): void;
  getPosition(): [x: number, y: number];
  setPosition(x: number, y: number): void;
  getSize(): [width: number, height: number];
  setSize(width: number, height: number): void;
  setContentSize(width: number, height: number): void;
  setMinimumSize(width: number, height: number): void;

  alwaysOnTop(flag: boolean, level?: string): void;
  skipTaskbar(flag: boolean): void;
  allow(abilities: WindowAbilities): void;
  /** Only recorded: a window that can't have the focus always is, and no other. */
  onAllWorkspaces(flag: boolean): void;
  /** The buttons of an inset title bar. */
  showTitleBarButtons(flag: boolean): void;
  /** Clicks reach whatever lies below. `forward`, by which the page would still hear moves, is only recorded. */
  ignoreMouse(flag: boolean, options?: { forward?: boolean }): void;
  /** The system's own id of the window; empty while there is none. */
  nativeHandle(): Uint8Array;
  /** Asks for the user's attention in the taskbar. */
  flash(flag: boolean): void;
  /** A small image (a data address) over the taskbar button; `undefined` removes it. */
  overlayIcon(image: string | undefined, description: string): void;
  setAppId(id: string): void;

  /** The window's own menu, in place of the application's; `undefined` for none at all. */
  setMenu(items: readonly MenuItem[] | undefined): void;
  /** Opens a context menu where the user last asked for one. */
  popupMenu(items: readonly MenuItem[]): void;
}

export interface Windows {
  /** Only after `app.ready()`. The window is blank until its page is told to load. */
  create(options?: WindowOptions): ShellWindow;
  /** In the order of their creation. */
  all(): ShellWindow[];
  focused(): ShellWindow | undefined;
  byId(id: WindowId): ShellWindow | undefined;
  pageById(id: PageId): Page | undefined;
}
