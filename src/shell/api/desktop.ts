import type { EventSource } from './events';
import type { Point, Rectangle, Size } from './geometry';
import type { MenuItem } from './menu';

export interface Display {
  id: string;
  bounds: Rectangle;
  size: Size;
  /** The bounds without panels and docks. */
  workArea: Rectangle;
}

export interface CaptureSource {
  /** "screen:<display id>" or "window:<system's id>:0". */
  id: string;
  name: string;
  /** A data address; empty when there is no picture. */
  thumbnail: string;
}

export interface CaptureOptions {
  types: readonly ('screen' | 'window')[];
  /** What a thumbnail fits into; by default 150 × 150. With a side of 0 there are none, which is much faster. */
  thumbnailSize?: Size;
}

export type MediaType = 'camera' | 'microphone' | 'screen';
export type MediaAccess = 'not-determined' | 'granted' | 'denied' | 'restricted';

export type IdleState = 'active' | 'idle' | 'locked';

export interface Tray extends EventSource<{ click: [] }> {
  setTooltip(text: string): void;
  setMenu(items: readonly MenuItem[]): void;
  destroy(): void;
}

export interface Dock {
  /** A critical bounce lasts until it is cancelled. @returns Its id. */
  bounce(kind: 'critical'): number;
  cancelBounce(id: number): void;
  /** The empty text removes it. */
  setBadge(text: string): void;
}

export interface DesktopEvents {
  'display-added': [display: Display];
  'display-removed': [display: Display];
  'display-metrics-changed': [display: Display];
  /** `hasTray` has changed. */
  'tray-changed': [];
  /** A screen that is merely blanked counts as locked. */
  'lock-screen': [];
  'unlock-screen': [];
}

/** The user's desktop around the windows. Only after `app.ready()`; listeners may be added before. */
export interface Desktop extends EventSource<DesktopEvents> {
  displays(): Display[];
  primaryDisplay(): Display;
  /** The display that shares most with the rectangle, else the nearest. */
  displayMatching(rectangle: Rectangle): Display;

  cursorPosition(): Promise<Point>;
  /** Whether windows can be translucent; off only in the classic look of old Windows. */
  compositionEnabled(): boolean;

  captureSources(options: CaptureOptions): Promise<CaptureSource[]>;
  /** What the operating system lets the application have. */
  mediaAccess(type: MediaType): MediaAccess;
  /** Has the operating system ask the user, unless that is settled. */
  askForMediaAccess(type: MediaType): Promise<boolean>;

  /** Hands an address to the system's handler. Whether that is safe is the caller's to judge. */
  openExternal(url: string, options?: { activate?: boolean }): Promise<void>;
  showInFolder(path: string): void;

  /** A critical notice of the desktop's own, for when no window can be made: also before `app.ready()`. */
  notify(title: string, text: string): Promise<void>;

  /** One at a time. @param image An image file. */
  createTray(image: string, name: string): Tray;
  /** A panel shows the tray icon. Many desktops have none, and a panel may come and go. */
  readonly hasTray: boolean;
  /** The menu of every window that has none of its own. */
  setApplicationMenu(items: readonly MenuItem[]): void;

  /** A shortcut that works while another program has the focus. False when it is taken, also by this application. */
  registerShortcut(accelerator: string, action: () => void): Promise<boolean>;
  unregisterAllShortcuts(): void;

  /** "idle" when the user has touched nothing for that many seconds. */
  idleState(seconds: number): Promise<IdleState>;
  doNotDisturb(): boolean;
  /** The language tags of the installed keyboard layouts. */
  keyboardLayouts(): string[];

  /** Only in the macOS flavour. */
  readonly dock?: Dock;
  /** One of the user's system preferences on macOS, such as "AppleActionOnDoubleClick". */
  userDefault(key: string): string | undefined;
}
