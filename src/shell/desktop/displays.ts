import { isDeepStrictEqual } from 'node:util';
import type { DesktopEvents, Display } from '../api/desktop';
import type { Rectangle, Size } from '../api/geometry';
import { type ControlExtension, unlessClosed } from '../browser/control-extension';
import type { Emitter } from '../emitter';
import { type Frame, likelyFrame } from '../windows/room-for-frame';
import type { XServer } from '../x11/x-server';

type Area = { left: number; top: number; width: number; height: number };
type DisplayInfo = { id: string; isPrimary: boolean; bounds: Area; workArea: Area };

const rectangleOf = ({ left, top, width, height }: Area): Rectangle => ({ x: left, y: top, width, height });

/** The shared area, or for rectangles apart their distance as a negative number. */
function closeness(a: Rectangle, b: Rectangle): number {
  const width = Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x);
  const height = Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y);
  return width > 0 && height > 0 ? width * height : -Math.hypot(Math.min(width, 0), Math.min(height, 0));
}

/** The browser doesn't tell its scale, but it shows in how large it takes the X screen to be. */
function scaleOf(screen: Size, infos: DisplayInfo[]): number {
  const width = Math.max(...infos.map(({ bounds }) => bounds.left + bounds.width));
  const height = Math.max(...infos.map(({ bounds }) => bounds.top + bounds.height));
  return Number(Math.min(screen.width / width, screen.height / height).toFixed(2));
}

export class Displays {
  /** The primary display comes first. */
  all: Display[] = [];
  /** Device pixels to one of ours. X11 has one scale for all displays. */
  scale = 1;
  /** Of a window that has one, in our pixels. */
  frame: Frame = [0, 0, 0, 0];
  private pretending = false;

  constructor(private readonly events: Emitter<DesktopEvents>) {}

  async start(control: ControlExtension, x: XServer | undefined): Promise<void> {
    await Promise.all([
      control.listen('chrome.system.display.onDisplayChanged', () => this.read(control, x).catch(unlessClosed)),
      this.read(control, x),
    ]);
  }

  get primary(): Display {
    const [primary] = this.all;
    if (!primary) throw new Error('Displays are known only after app.ready().');
    return primary;
  }

  matching(rectangle: Rectangle): Display {
    return this.all.reduce(
      (best, display) => (closeness(display.bounds, rectangle) > closeness(best.bounds, rectangle) ? display : best),
      this.primary,
    );
  }

  /** In device pixels. */
  areaOf({ bounds }: Display): Rectangle {
    const pixels = (value: number) => Math.round(value * this.scale);
    return { x: pixels(bounds.x), y: pixels(bounds.y), width: pixels(bounds.width), height: pixels(bounds.height) };
  }

  /** A test's displays, in place of the real ones from now on. */
  pretend(displays: (Pick<Display, 'id' | 'bounds'> & Partial<Display>)[]): void {
    this.pretending = true;
    this.replace(displays.map(({ id, bounds, workArea = bounds }) => toDisplay(id, bounds, workArea)));
  }

  private async read(control: ControlExtension, x: XServer | undefined): Promise<void> {
    const [infos, screen, frame] = await Promise.all([
      control.evaluate<DisplayInfo[]>('chrome.system.display.getInfo()'),
      x?.sizeOf(x.root),
      x?.frame(),
    ]);
    const [primary] = infos.sort((a, b) => Number(b.isPrimary) - Number(a.isPrimary));
    // While the only monitor is unplugged, the last one known stands in.
    if (!primary) return;
    if (screen) this.scale = scaleOf(screen, infos);
    const isKnown = frame?.length === 4;
    if (x) this.frame = isKnown ? (frame.map((pixels) => Math.ceil(pixels / this.scale)) as Frame) : likelyFrame;
    if (this.pretending) return;
    this.replace(infos.map(({ id, bounds, workArea }) => toDisplay(id, rectangleOf(bounds), rectangleOf(workArea))));
  }

  private replace(displays: Display[]): void {
    const before = this.all;
    this.all = displays;
    if (before.length === 0) return;
    for (const display of before) {
      if (!displays.some(({ id }) => id === display.id)) this.events.raise('display-removed', display);
    }
    for (const display of displays) {
      const earlier = before.find(({ id }) => id === display.id);
      const becamePrimary = display === displays[0] && earlier !== before[0];
      if (!earlier) this.events.raise('display-added', display);
      else if (becamePrimary || !isDeepStrictEqual(earlier, display)) {
        this.events.raise('display-metrics-changed', display);
      }
    }
  }
}

function toDisplay(id: string, bounds: Rectangle, workArea: Rectangle): Display {
  return { id, bounds, size: { width: bounds.width, height: bounds.height }, workArea };
}
