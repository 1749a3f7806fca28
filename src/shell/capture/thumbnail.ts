import type { Rectangle, Size } from '../api/geometry';
import { ask, type XServer } from '../x11/x-server';

const headerLength = 54;
const replace = 1;
const depth = 24;

/** The head of a BMP file whose rows run from the top, with the server's own four bytes a pixel. */
function bitmapHeader({ width, height }: Size): Buffer {
  const header = Buffer.alloc(headerLength);
  header.write('BM');
  const fields = [headerLength + width * height * 4, 0, headerLength, 40, width, -height, (32 << 16) | 1];
  for (const [index, value] of fields.entries()) header.writeInt32LE(value, 2 + index * 4);
  return header;
}

/**
 * A small picture of a part of an X window, as a data address; empty when the server has none to give. The server makes
 * it small: to fetch and shrink some windows' pixels here would hold up the application for seconds.
 */
export async function thumbnailOf(x: XServer, window: number, part: Rectangle, room: Size): Promise<string> {
  const { client } = x;
  const [render, drawn] = await Promise.all([x.render(), x.sizeOf(window)]);
  const formats: Record<number, number | undefined> = { 24: render?.rgb24, 32: render?.rgba32 };
  const format = drawn && formats[drawn.depth];
  if (!render?.rgb24 || !format) return '';

  const factor = Math.max(part.width / room.width, part.height / room.height, 1);
  const size = { width: Math.ceil(part.width / factor), height: Math.ceil(part.height / factor) };
  const [source, pixmap, target] = [client.AllocID(), client.AllocID(), client.AllocID()];
  render.CreatePicture(source, window, format, { subwindowMode: 1 });
  render.SetPictureTransform(source, [factor, 0, part.x, 0, factor, part.y, 0, 0, 1]);
  render.SetPictureFilter(source, 'good');
  client.CreatePixmap(pixmap, x.root, depth, size.width, size.height);
  render.CreatePicture(target, pixmap, render.rgb24);
  render.Composite(replace, source, 0, target, 0, 0, 0, 0, 0, 0, size.width, size.height);
  const image = await ask<{ data: Buffer }>((reply) =>
    client.GetImage(2, pixmap, 0, 0, size.width, size.height, 0xff_ff_ff_ff, reply),
  );
  return image ? `data:image/bmp;base64,${Buffer.concat([bitmapHeader(size), image.data]).toString('base64')}` : '';
}
