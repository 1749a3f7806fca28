import type { Rectangle } from '../api/geometry';
import type { CanvasPixels } from '../common/wire';
import type { XServer } from './x-server';

const operations = { set: 0, unite: 1, subtract: 3 };
const kinds = { visible: 0, input: 2 } as const;
/** A request's length has 16 bits. */
const rectanglesPerRequest = 32_000;

function* inRequests(rectangles: number[][]): Generator<number[][]> {
  for (let start = 0; start < rectangles.length; start += rectanglesPerRequest) {
    yield rectangles.slice(start, start + rectanglesPerRequest);
  }
}

/** Cuts a window to the boxes that its page paints and to the pixels of its canvas. All in device pixels. */
export class WindowShape {
  private parts: number[][] = [];
  /** The server keeps the canvas's pixels, and adds them up, in the shapes of two windows that never show. */
  private stores?: { canvas: number; sum: number };

  constructor(
    private readonly x: XServer,
    private readonly window: number,
  ) {}

  setParts(parts: readonly Rectangle[]): void {
    this.parts = parts.map(({ x, y, width, height }) => [x, y, width, height]);
    this.cut();
  }

  changeCanvas(changes: CanvasPixels[]): void {
    this.stores ??= { canvas: this.createStore(), sum: this.createStore() };
    for (const { boxes, runs } of changes) {
      for (const some of inRequests(boxes)) this.change(this.stores.canvas, 'subtract', some);
      for (const some of inRequests(runs)) this.change(this.stores.canvas, 'unite', some);
    }
    this.cut();
  }

  passClicks(flag: boolean): void {
    if (flag) this.x.shape?.Rectangles(operations.set, kinds.input, this.window, 0, 0, []);
    else this.x.shape?.Mask(0, kinds.input, this.window, 0, 0, 0);
  }

  dispose(): void {
    for (const store of Object.values(this.stores ?? {})) this.x.client.DestroyWindow(store);
  }

  /** The window changes in one step, or it would flicker. */
  private cut(): void {
    const { stores, window } = this;
    this.change(stores?.sum ?? window, 'set', this.parts);
    if (!stores) return;
    this.x.shape?.Combine(operations.unite, kinds.visible, kinds.visible, stores.sum, 0, 0, stores.canvas);
    this.x.shape?.Combine(operations.set, kinds.visible, kinds.visible, window, 0, 0, stores.sum);
  }

  private createStore(): number {
    const { client, root } = this.x;
    const store = client.AllocID();
    client.CreateWindow(store, root, 0, 0, 1, 1, 0, 0, 0, 0, { overrideRedirect: 1 });
    this.change(store, 'set', []);
    return store;
  }

  private change(window: number, operation: keyof typeof operations, rectangles: number[][]): void {
    this.x.shape?.Rectangles(operations[operation], kinds.visible, window, 0, 0, rectangles);
  }
}
