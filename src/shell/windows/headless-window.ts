import { isDeepStrictEqual } from 'node:util';
import type { Rectangle } from '../api/geometry';
import type { Target } from '../browser/connection';
import type { NativeWindow, Observed, WindowRequest, WindowState } from './window-state';

/** Without a window manager, the windows settle among themselves which has the focus. */
export interface HeadlessFocus {
  holder?: HeadlessWindow;
}

/**
 * A window that only the browser's protocol reaches. Its page gets the size that the state asks for; all else is
 * recorded, so that a test can still look at a hidden or minimized page.
 */
export class HeadlessWindow implements NativeWindow {
  private bounds?: Rectangle;

  constructor(
    private readonly browser: Target,
    private readonly windowId: number,
    private readonly focus: HeadlessFocus,
    private readonly onHint: () => void,
  ) {}

  async apply({ bounds, focused }: WindowState, requests: ReadonlySet<WindowRequest>): Promise<void> {
    const { holder } = this.focus;
    if (focused && requests.has('focus')) {
      this.focus.holder = this;
      if (holder !== this) holder?.onHint();
    } else if (!focused) {
      this.dispose();
    }
    if (isDeepStrictEqual(bounds, this.bounds)) return;
    this.bounds = bounds;
    const { x: left, y: top, width, height } = bounds;
    await this.browser
      .send('Browser.setWindowBounds', { windowId: this.windowId, bounds: { left, top, width, height } })
      // The window has just gone, which is reported elsewhere.
      .catch(() => {});
  }

  async observe(): Promise<Observed> {
    return { focused: this.focus.holder === this };
  }

  dispose(): void {
    if (this.focus.holder === this) this.focus.holder = undefined;
  }
}
