/** For the page of a transparent window, which shows a canvas only where it is told to look. */

export const canvasChangedEvent = 'shell-canvas-changed';

export interface CanvasChange {
  /** In the canvas's pixels, which must be as large as the screen's. */
  box: { x: number; y: number; width: number; height: number };
  /** Something went, so the desktop must show through at once. */
  erased?: boolean;
}

/** Call it after drawing. Pixels of at least half opacity show, and no others. */
export function reportCanvasChange(canvas: HTMLCanvasElement, detail: CanvasChange): void {
  canvas.dispatchEvent(new CustomEvent(canvasChangedEvent, { detail }));
}
