import type { CanvasPixels } from '../../common/wire';
import { type CanvasChange, canvasChangedEvent } from '../canvas';
import type { MainProcess } from './main-process';

interface Drawn {
  canvas: HTMLCanvasElement;
  box: CanvasChange['box'];
}

/** Adds what the canvas shows there to the pixels. */
function readPixels({ canvas, box }: Drawn, { boxes, runs }: CanvasPixels): void {
  const x = Math.max(Math.floor(box.x), 0);
  const y = Math.max(Math.floor(box.y), 0);
  const width = Math.min(Math.ceil(box.x + box.width), canvas.width) - x;
  const height = Math.min(Math.ceil(box.y + box.height), canvas.height) - y;
  const data = width > 0 && height > 0 && canvas.getContext('2d')?.getImageData(x, y, width, height).data;
  if (!data) return;

  const place = canvas.getBoundingClientRect();
  const left = x + Math.round(place.left * devicePixelRatio);
  const top = y + Math.round(place.top * devicePixelRatio);
  boxes.push([left, top, width, height]);
  for (let row = 0; row < height; row++) {
    let start = -1;
    for (let column = 0; column <= width; column++) {
      const shows = column < width && (data[(row * width + column) * 4 + 3] ?? 0) >= 128;
      if (shows && start < 0) start = column;
      if (shows || start < 0) continue;
      runs.push([left + start, top + row, column - start, 1]);
      start = -1;
    }
  }
}

/** New pixels are cut out two frames after they were drawn: any earlier, the white page would show there first. */
export function reportCanvasPaint(main: MainProcess): void {
  // Each frame's changes go together: cutting takes longer the more has been drawn, however small the change.
  let drawn: Drawn[] = [];
  let ofLastFrame: CanvasPixels[] = [];
  let isWaiting = false;

  /** All at one moment, or a box could bring back what has gone from another. */
  function readDrawn(): CanvasPixels[] {
    const pixels: CanvasPixels = { boxes: [], runs: [] };
    for (const change of drawn) readPixels(change, pixels);
    drawn = [];
    return pixels.boxes.length > 0 ? [pixels] : [];
  }

  function post(changes: CanvasPixels[]): void {
    if (changes.length > 0) main.post({ type: 'canvas-painted', changes });
  }

  function nextFrame(): void {
    post(ofLastFrame);
    ofLastFrame = readDrawn();
    isWaiting = ofLastFrame.length > 0;
    if (isWaiting) requestAnimationFrame(nextFrame);
  }

  addEventListener(
    canvasChangedEvent,
    (event) => {
      const { box, erased } = (event as CustomEvent<CanvasChange>).detail;
      if (!(event.target instanceof HTMLCanvasElement)) return;
      drawn.push({ canvas: event.target, box });
      if (erased) post([...ofLastFrame.splice(0), ...readDrawn()]);
      else if (!isWaiting) requestAnimationFrame(nextFrame);
      isWaiting ||= !erased;
    },
    true,
  );
}
