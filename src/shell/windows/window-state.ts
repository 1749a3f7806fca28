import type { Point, Rectangle, Size } from '../api/geometry';
import type { WindowEvents } from '../api/window';
import type { CanvasPixels } from '../common/wire';

/** All that a native window is made to follow. A change makes a new object. */
export interface WindowState {
  readonly bounds: Rectangle;
  /** The bounds while it is neither maximized nor in full screen. */
  readonly normalBounds: Rectangle;
  readonly minimumSize: Size;
  readonly title: string;
  readonly appId: string;
  /** The `appId` of windows that have none of their own. */
  readonly applicationId: string;
  readonly frame: boolean;
  readonly shadow: boolean;
  readonly focusable: boolean;
  readonly overlay: boolean;
  readonly resizable: boolean;
  readonly ignoresMouse: boolean;
  readonly visible: boolean;
  readonly focused: boolean;
  readonly minimized: boolean;
  readonly maximized: boolean;
  readonly fullScreen: boolean;
  readonly alwaysOnTop: boolean;
  readonly skipTaskbar: boolean;
  readonly flashing: boolean;
  /** The parts to which it is cut, in device pixels. */
  readonly shape?: readonly Rectangle[];
}

/** What the user and the window manager can change. */
export type Observed = Partial<Pick<WindowState, 'bounds' | 'focused' | 'minimized' | 'maximized' | 'fullScreen'>>;

/** Done when asked for, whatever the state is believed to be. */
export type WindowRequest = 'focus' | 'blur' | 'raise';

export interface MouseAction extends Point {
  type: 'mousePressed' | 'mouseReleased' | 'mouseMoved';
  /** Whether the primary button is down afterwards. */
  pressed: boolean;
  /** 2 for the second half of a double click. */
  clickCount: number;
}

export interface NativeListener {
  /** The window's state may have changed. */
  hinted(): void;
  /** The user asked the window manager to close the window. The browser asks the page, if that still answers. */
  closeAsked(): void;
  /** What the browser can't see for itself. */
  mouse(action: MouseAction): void;
}

export interface NativeWindow {
  /** The X window. */
  readonly id?: number;
  /** Resolves when it has been done. Never called while an earlier call runs. */
  apply(state: WindowState, requests: ReadonlySet<WindowRequest>): Promise<void>;
  observe(): Promise<Observed>;
  cutCanvas?(changes: CanvasPixels[]): void;
  /** The mouse has come to, or has left, an element by which the window is moved. */
  hoverTitle?(isOver: boolean): void;
  /** Has the window manager move the window along with the mouse. @returns False when that is left to us. */
  moveWithMouse?(): boolean;
  dispose(): void;
}

export function withObserved(state: WindowState, observed: Observed): WindowState {
  const next = { ...state, ...observed };
  return {
    ...next,
    normalBounds: next.maximized || next.fullScreen ? next.normalBounds : next.bounds,
    flashing: next.flashing && !next.focused,
  };
}

/** @param fullScreenMaximizes As on Windows, where full screen also raises maximize and unmaximize. */
export function eventsBetween(from: WindowState, to: WindowState, fullScreenMaximizes: boolean) {
  const events: (keyof WindowEvents)[] = [];
  const fullScreenChanged = from.fullScreen !== to.fullScreen;
  if (to.visible && (!from.visible || (from.minimized && !to.minimized))) events.push('show');
  if (from.focused && !to.focused) events.push('blur');
  if (from.visible && !to.visible) events.push('hide');
  if (from.minimized !== to.minimized) events.push(to.minimized ? 'minimize' : 'restore');
  if (fullScreenChanged) events.push(to.fullScreen ? 'enter-full-screen' : 'leave-full-screen');
  if (fullScreenChanged && fullScreenMaximizes) events.push(to.fullScreen ? 'maximize' : 'unmaximize');
  else if (from.maximized !== to.maximized) events.push(to.maximized ? 'maximize' : 'unmaximize');
  if (from.bounds.x !== to.bounds.x || from.bounds.y !== to.bounds.y) events.push('move');
  if (from.bounds.width !== to.bounds.width || from.bounds.height !== to.bounds.height) events.push('resize');
  if (!from.focused && to.focused) events.push('focus');
  return events;
}
