import type { CanvasPixels } from '../common/wire';
import { type NativeWindow, type WindowRequest, type WindowState, withObserved } from './window-state';

/** A window manager changes a window in several steps. Looking a moment later sees the result. */
const hintDelayMs = 20;

/**
 * Keeps what a window is believed to be. A command changes that at once; the native window follows as soon as it
 * can, is then looked at, and corrects the belief. Changes are announced in their order, once they have been made.
 */
export class WindowModel {
  private native?: NativeWindow;
  private steps: WindowState[] = [];
  private requests = new Set<WindowRequest>();
  private announced: WindowState;
  private hinted = false;
  private working = false;
  private isRevealed = false;

  constructor(
    public state: WindowState,
    private readonly announce: (from: WindowState, to: WindowState) => void,
  ) {
    this.announced = state;
  }

  get nativeId(): number | undefined {
    return this.native?.id;
  }

  /** Resolves when the commands so far have been carried out. */
  attach(native: NativeWindow): Promise<void> {
    this.native = native;
    this.steps.push(this.state);
    return this.work();
  }

  detach(): void {
    this.native?.dispose();
    this.native = undefined;
  }

  change(changes: Partial<WindowState>, ...requests: WindowRequest[]): void {
    this.state = { ...this.state, ...changes };
    this.steps.push(this.state);
    for (const request of requests) this.requests.add(request);
    // Commands that are given together reach the screen together.
    queueMicrotask(() => void this.work());
  }

  /** Until then a window that should be visible only has its size, so that nobody sees an empty one. */
  reveal(): void {
    if (this.isRevealed) return;
    this.isRevealed = true;
    this.change({});
  }

  /** Not part of the state: it is large, and must not wait for the window manager. */
  cutCanvas(changes: CanvasPixels[]): void {
    this.native?.cutCanvas?.(changes);
  }

  hoverTitle(isOver: boolean): void {
    this.native?.hoverTitle?.(isOver);
  }

  moveWithMouse(): boolean {
    return this.native?.moveWithMouse?.() ?? false;
  }

  /** Something may have changed the native window. */
  hint(): void {
    setTimeout(() => {
      this.hinted = true;
      void this.work();
    }, hintDelayMs);
  }

  private async work(): Promise<void> {
    if (this.working) return;
    this.working = true;
    while (this.native && (this.steps.length > 0 || this.hinted)) {
      const { native, steps, requests } = this;
      this.steps = [];
      this.requests = new Set();
      const isHeldBack = !this.isRevealed && !this.state.minimized;
      if (steps.length > 0) await native.apply(isHeldBack ? { ...this.state, visible: false } : this.state, requests);
      this.hinted = false;
      // What is seen now says nothing about commands that have come meanwhile.
      const observed = this.steps.length === 0 && (await native.observe());
      if (observed && this.steps.length === 0) {
        this.state = withObserved(this.state, observed);
        steps.push(this.state);
      }
      for (const step of steps) {
        const from = this.announced;
        this.announced = step;
        // On its own, so that a listener that throws doesn't stop the window.
        queueMicrotask(() => this.announce(from, step));
      }
    }
    this.working = false;
  }
}
