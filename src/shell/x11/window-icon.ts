import { readFile } from 'node:fs/promises';
import type { ControlExtension } from '../browser/control-extension';

/** Taskbars and window switchers scale the nearest. A larger one wouldn't fit into one request. */
const windowIconSizes = [32, 128];

/** Of the icon's width. */
const overlayShare = 0.625;

export interface IconPixels {
  size: number;
  argb: number[];
}

/** An image file in each size. @param overlay A data address, drawn over the lower right corner. */
export async function drawIcon(
  control: ControlExtension,
  sizes: number[],
  file: string,
  overlay?: string,
): Promise<IconPixels[]> {
  const layers = [[`data:;base64,${await readFile(file, 'base64')}`, 1], ...(overlay ? [[overlay, overlayShare]] : [])];
  return control.evaluate(`Promise.all(${JSON.stringify(sizes)}.map(async (size) => {
    const canvas = new OffscreenCanvas(size, size).getContext('2d', { willReadFrequently: true });
    for (const [address, share] of ${JSON.stringify(layers)}) {
      const side = Math.round(size * share);
      const image = await (await fetch(address)).blob();
      const scaled = await createImageBitmap(image, { resizeWidth: side, resizeHeight: side, resizeQuality: 'high' });
      canvas.drawImage(scaled, size - side, size - side);
    }
    const { data } = canvas.getImageData(0, 0, size, size);
    const argb = [];
    for (let at = 0; at < data.length; at += 4) {
      argb.push(data[at + 3] << 24 | data[at] << 16 | data[at + 1] << 8 | data[at + 2]);
    }
    return { size, argb };
  }))`);
}

/**
 * Gives a window its icon. Nothing waits for it, and the window does without one that can't be drawn.
 * @param write Takes the words of _NET_WM_ICON: for each size the width, the height and the pixels.
 * @returns What draws it again, with an overlay or without.
 */
export function showWindowIcon(control: ControlExtension, file: string, write: (words: number[]) => void) {
  let drawn: Promise<unknown> = Promise.resolve();
  function redraw(overlay?: string): void {
    drawn = drawn
      .then(() => drawIcon(control, windowIconSizes, file, overlay))
      .then((icons) => write(icons.flatMap(({ size, argb }) => [size, size, ...argb])))
      .catch(() => {});
  }
  redraw();
  return redraw;
}
