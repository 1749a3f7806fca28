import x11, { type XEvent } from 'x11';
import type { Rectangle } from '../api/geometry';
import type { MouseAction } from '../windows/window-state';
import type { XServer } from './x-server';

const { ButtonPress, ButtonRelease, PointerMotion } = x11.eventMask;
const inputOnly = 2;
const primaryButton = 1;
const primaryButtonDown = 0x100;

function actionOf({ name, keycode, buttons = 0, x = 0, y = 0 }: XEvent): MouseAction | undefined {
  if (name === 'MotionNotify') return { type: 'mouseMoved', x, y, pressed: (buttons & primaryButtonDown) !== 0 };
  if (keycode !== primaryButton) return undefined;
  const pressed = name === 'ButtonPress';
  return { type: pressed ? 'mousePressed' : 'mouseReleased', x, y, pressed };
}

/** A cut window is deaf wherever it shows nothing. This invisible one takes the mouse in its place. */
export class MouseCatcher {
  private readonly id: number;
  private readonly stopListening: () => void;

  constructor(
    private readonly x: XServer,
    onAction: (action: MouseAction) => void,
  ) {
    this.id = x.client.AllocID();
    const eventMask = ButtonPress | ButtonRelease | PointerMotion;
    x.client.CreateWindow(this.id, x.root, 0, 0, 1, 1, 0, 0, inputOnly, 0, { overrideRedirect: 1, eventMask });
    this.stopListening = x.listen((event) => {
      const action = event.wid === this.id && actionOf(event);
      if (action) onAction(action);
    });
  }

  /** Without an area, the mouse is the desktop's again. */
  cover(area: Rectangle | undefined): void {
    const { client } = this.x;
    if (!area) {
      client.UnmapWindow(this.id);
      return;
    }
    client.MoveResizeWindow(this.id, area.x, area.y, area.width, area.height);
    client.RaiseWindow(this.id);
    client.MapWindow(this.id);
  }

  dispose(): void {
    this.stopListening();
    this.x.client.DestroyWindow(this.id);
  }
}
