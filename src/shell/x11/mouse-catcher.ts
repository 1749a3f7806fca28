import x11, { type XEvent } from 'x11';
import type { Rectangle } from '../api/geometry';
import type { MouseAction } from '../windows/window-state';
import type { XServer } from './x-server';

const { ButtonPress, ButtonRelease, PointerMotion } = x11.eventMask;
const inputOnly = 2;
const above = 0;
const primaryButton = 1;
const primaryButtonDown = 0x100;
const doubleClickMs = 400;

function actionOf({ name, keycode, buttons = 0, x = 0, y = 0 }: XEvent, clickCount: number): MouseAction | undefined {
  if (name === 'MotionNotify') {
    return { type: 'mouseMoved', x, y, pressed: (buttons & primaryButtonDown) !== 0, clickCount: 0 };
  }
  if (keycode !== primaryButton) return undefined;
  const pressed = name === 'ButtonPress';
  return { type: pressed ? 'mousePressed' : 'mouseReleased', x, y, pressed, clickCount };
}

/** A cut window is deaf wherever it shows nothing. This invisible one takes the mouse in its place. */
export class MouseCatcher {
  private readonly id: number;
  private readonly stopListening: () => void;

  /** @param inside A window in which it takes the buttons only: moves go on to that window. */
  constructor(
    private readonly x: XServer,
    onAction: (action: MouseAction) => void,
    inside?: number,
  ) {
    this.id = x.client.AllocID();
    const eventMask = ButtonPress | ButtonRelease | (inside ? 0 : PointerMotion);
    x.client.CreateWindow(this.id, inside ?? x.root, 0, 0, 1, 1, 0, 0, inputOnly, 0, {
      overrideRedirect: 1,
      eventMask,
    });
    let clickCount = 0;
    let pressedAt = Number.NEGATIVE_INFINITY;
    this.stopListening = x.listen((event) => {
      if (event.wid !== this.id) return;
      if (event.name === 'ButtonPress') {
        clickCount = clickCount === 1 && performance.now() - pressedAt < doubleClickMs ? 2 : 1;
        pressedAt = performance.now();
      }
      const action = actionOf(event, clickCount);
      if (action) onAction(action);
    });
  }

  /** Without an area, the mouse is the desktop's again. @param window It lies just above that one. */
  cover(area: Rectangle | undefined, window?: number): void {
    const { client } = this.x;
    if (!area) {
      client.UnmapWindow(this.id);
      return;
    }
    client.MoveResizeWindow(this.id, area.x, area.y, area.width, area.height);
    if (window) client.ConfigureWindow(this.id, { sibling: window, stackMode: above });
    else client.RaiseWindow(this.id);
    client.MapWindow(this.id);
  }

  dispose(): void {
    this.stopListening();
    this.x.client.DestroyWindow(this.id);
  }
}
