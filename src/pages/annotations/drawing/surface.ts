import { reportCanvasChange } from '#shell/canvas';

export type Point = readonly [x: number, y: number];

export interface Pen {
  color: string;
  /** Where it last touched, while it is down. */
  tip?: Point;
}

interface Segment {
  pen: Pen;
  color: string;
  from: Point;
  to: Point;
}

/** The canvas and all that is drawn on it, in the page's pixels. */
export class Surface {
  strokeWidth = 4;
  private segments: Segment[] = [];
  private readonly context: CanvasRenderingContext2D | null;

  constructor(private readonly canvas: HTMLCanvasElement) {
    // The window's shape is read from the pixels.
    this.context = canvas.getContext('2d', { willReadFrequently: true });
    addEventListener('resize', () => this.redraw());
    this.redraw();
  }

  drawTo(pen: Pen, to: Point): void {
    const from = pen.tip ?? to;
    const segment = { pen, color: pen.color, from, to };
    pen.tip = to;
    this.segments.push(segment);
    this.paint(segment);

    const side = (axis: 0 | 1) => ({
      start: (Math.min(from[axis], to[axis]) - this.strokeWidth) * devicePixelRatio,
      length: (Math.abs(from[axis] - to[axis]) + 2 * this.strokeWidth) * devicePixelRatio,
    });
    const [across, down] = [side(0), side(1)];
    reportCanvasChange(this.canvas, {
      box: { x: across.start, y: down.start, width: across.length, height: down.length },
    });
  }

  /** @param pen Whose lines go; everybody's without one. */
  erase(pen?: Pen): void {
    this.segments = pen ? this.segments.filter((segment) => segment.pen !== pen) : [];
    this.redraw();
  }

  private redraw(): void {
    const { canvas } = this;
    canvas.width = Math.round(innerWidth * devicePixelRatio);
    canvas.height = Math.round(innerHeight * devicePixelRatio);
    this.context?.scale(devicePixelRatio, devicePixelRatio);
    for (const segment of this.segments) this.paint(segment);
    reportCanvasChange(canvas, { box: { x: 0, y: 0, width: canvas.width, height: canvas.height }, erased: true });
  }

  private paint({ color, from, to }: Segment): void {
    const { context } = this;
    if (!context) return;
    context.strokeStyle = color;
    context.lineWidth = this.strokeWidth;
    context.lineCap = 'round';
    context.beginPath();
    context.moveTo(...from);
    // A line of no length would show nothing, not a dot.
    context.lineTo(to[0] + 0.01, to[1]);
    context.stroke();
  }
}
