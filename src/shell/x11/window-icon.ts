import { readFile } from 'node:fs/promises';
import type { ControlExtension } from '../browser/control-extension';

/** Taskbars and window switchers scale the nearest. A larger one wouldn't fit into one request. */
const sizes = [32, 128];

/** An image file as the words of _NET_WM_ICON: for each size the width, the height and ARGB pixels. */
export async function readWindowIcon(control: ControlExtension, file: string): Promise<number[]> {
  return control.evaluate(`(async () => {
    const image = await (await fetch('data:;base64,${await readFile(file, 'base64')}')).blob();
    const words = [];
    for (const size of ${JSON.stringify(sizes)}) {
      const canvas = new OffscreenCanvas(size, size).getContext('2d', { willReadFrequently: true });
      canvas.drawImage(await createImageBitmap(image, { resizeWidth: size, resizeHeight: size, resizeQuality: 'high' }), 0, 0);
      const { data } = canvas.getImageData(0, 0, size, size);
      words.push(size, size);
      for (let at = 0; at < data.length; at += 4) {
        words.push(data[at + 3] << 24 | data[at] << 16 | data[at + 1] << 8 | data[at + 2]);
      }
    }
    return words;
  })()`);
}
