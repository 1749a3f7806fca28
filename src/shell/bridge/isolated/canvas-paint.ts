import type { CanvasPixels } from '../../common/wire';
import { type CanvasChange, canvasChangedEvent } from '../canvas';
import type { MainProcess } from './main-process';

function readPixels(canvas: HTMLCanvasElement, box: CanvasChange['box']): CanvasPixels | undefined {
  const x = Math.max(Math.floor(box.x), 0);
  const y = Math.max(Math.floor(box.y), 0);
  const width = Math.min(Math.ceil(box.x + box.width), canvas.width) - x;
  const height = Math.min(Math.ceil(box.y + box.height), canvas.height) - y;
  const data = width > 0 && height > 0 && canvas.getContext('2d')?.getImageData(x, y, width, height).data;
  if (!data) return undefined;

  const place = canvas.getBoundingClientRect();
  const left = x + Math.round(place.left * devicePixelRatio);
  const top = y + Math.round(place.top * devicePixelRatio);
  const runs: number[][] = [];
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
  return { box: [left, top, width, height], runs };
}

/** New pixels are cut out two frames after they were drawn: any earlier, the white page would show there first. */
export function reportCanvasPaint(main: MainProcess): void {
  // Each frame's changes go together: cutting takes longer the more has been drawn, however small the change.
  let ofThisFrame: CanvasPixels[] = [];
  let ofLastFrame: CanvasPixels[] = [];
  let isWaiting = false;

  function post(changes: CanvasPixels[]): void {
    if (changes.length > 0) main.post({ type: 'canvas-painted', changes });
  }

  function nextFrame(): void {
    post(ofLastFrame);
    ofLastFrame = ofThisFrame;
    ofThisFrame = [];
    isWaiting = ofLastFrame.length > 0;
    if (isWaiting) requestAnimationFrame(nextFrame);
  }

  addEventListener(
    canvasChangedEvent,
    (event) => {
      const { box, erased } = (event as CustomEvent<CanvasChange>).detail;
      const pixels = event.target instanceof HTMLCanvasElement && readPixels(event.target, box);
      if (!pixels) return;
      ofThisFrame.push(pixels);
      if (erased) post([...ofLastFrame.splice(0), ...ofThisFrame.splice(0)]);
      else if (!isWaiting) requestAnimationFrame(nextFrame);
      isWaiting ||= !erased;
    },
    true,
  );
}
