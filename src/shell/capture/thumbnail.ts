import type { Rectangle, Size } from '../api/geometry';
import { ask, type XServer } from '../x11/x-server';

const headerLength = 54;
const samplesPerSide = 3;

/** The head of a BMP file whose rows run from the top, with the server's own four bytes a pixel. */
function bitmapHeader({ width, height }: Size): Buffer {
  const header = Buffer.alloc(headerLength);
  header.write('BM');
  const fields = [headerLength + width * height * 4, 0, headerLength, 40, width, -height, (32 << 16) | 1];
  for (const [index, value] of fields.entries()) header.writeInt32LE(value, 2 + index * 4);
  return header;
}

function shrink(pixels: Buffer, from: Size, to: Size): Buffer {
  const sums = new Uint16Array(to.width * to.height * 4);
  for (let row = 0; row < to.height * samplesPerSide; row++) {
    const sourceRow = Math.floor((row * from.height) / (to.height * samplesPerSide));
    for (let column = 0; column < to.width * samplesPerSide; column++) {
      const source = (sourceRow * from.width + Math.floor((column * from.width) / (to.width * samplesPerSide))) * 4;
      const target = (Math.floor(row / samplesPerSide) * to.width + Math.floor(column / samplesPerSide)) * 4;
      for (let colour = 0; colour < 3; colour++) {
        sums[target + colour] = (sums[target + colour] ?? 0) + (pixels[source + colour] ?? 0);
      }
    }
  }
  return Buffer.from(Uint8Array.from(sums, (sum) => sum / samplesPerSide ** 2));
}

/** A small picture of a part of an X window, as a data address; empty when the server has none to give. */
export async function thumbnailOf(x: XServer, window: number, part: Rectangle, room: Size): Promise<string> {
  const image = await ask<{ data: Buffer }>((reply) =>
    x.client.GetImage(2, window, part.x, part.y, part.width, part.height, 0xff_ff_ff_ff, reply),
  );
  if (image?.data.length !== part.width * part.height * 4) return '';
  const scale = Math.min(room.width / part.width, room.height / part.height, 1);
  const size = { width: Math.ceil(part.width * scale), height: Math.ceil(part.height * scale) };
  const file = Buffer.concat([bitmapHeader(size), shrink(image.data, part, size)]);
  return `data:image/bmp;base64,${file.toString('base64')}`;
}
