import { merge, type Observable, take } from 'rxjs';
import type { Page } from '#shell';
import { shellEvents } from '../../../subscriptions/shell-events';
import type { AppWindow } from '../../../window/app-window';
import type { AppWindowOptions } from '../../../window/window-parameters';

/** Of a window that lies over a whole display, and that the user can neither move nor close. */
export const overlayOptions = {
  frame: false,
  hasShadow: false,
  movable: false,
  resizable: false,
  closable: false,
  alwaysOnTop: true,
  largerThanScreen: true,
  skipTaskbar: true,
  show: false,
  transparent: true,
  overlay: true,
  webRtcRedirectionEnvironments: [],
} satisfies AppWindowOptions;

/** Emits once nobody is left who would ask for the window's end: the document that asked for it, or its own, is gone. */
export function orphaned$(window: AppWindow, owner: Page): Observable<unknown> {
  return merge(
    shellEvents(owner, 'destroyed'),
    shellEvents(owner, 'render-process-gone'),
    shellEvents(owner, 'did-navigate'),
    window.renderProcessGone$,
  ).pipe(take(1));
}
