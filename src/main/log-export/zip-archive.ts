import { type FileHandle, open, readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { crc32, createDeflateRaw } from 'node:zlib';
import { Zip, type ZipInputFile } from 'fflate';

/** The checksum of a chunk is the only work done on the event loop. */
const chunkSizeInBytes = 1024 * 1024;
const deflateMethod = 8;

/** The chunks of a file up to its present end, or up to a failure. Keeps the entry's size and checksum. */
async function* readChunksIterator(file: FileHandle, entry: ZipInputFile, onFailure: (error: unknown) => void) {
  try {
    for await (const chunk of file.createReadStream({ highWaterMark: chunkSizeInBytes })) {
      entry.size += chunk.length;
      entry.crc = crc32(chunk, entry.crc);
      yield chunk;
    }
  } catch (error) {
    onFailure(error);
  }
}

/** A ZIP archive of a folder's files, piece by piece. A file that can't be read is reported, and costs only itself. */
export async function* compressFolder(
  folder: string,
  accepts: (name: string) => boolean,
  onUnreadable: (path: string, error: unknown) => void,
): AsyncGenerator<Uint8Array> {
  const pieces: Uint8Array[] = [];
  const zip = new Zip((error, piece) => {
    if (error) throw error;
    pieces.push(piece);
  });

  for (const filename of (await readdir(folder)).filter(accepts)) {
    const path = join(folder, filename);
    const onFailure = (error: unknown) => onUnreadable(path, error);
    const file = await open(path).catch(onFailure);
    if (!file) continue;

    const entry: ZipInputFile = { filename, size: 0, crc: 0, compression: deflateMethod };
    zip.add(entry);
    const chunks = Readable.from(readChunksIterator(file, entry, onFailure), { objectMode: false });
    try {
      for await (const deflated of chunks.pipe(createDeflateRaw({ level: 9 }))) {
        entry.ondata?.(null, deflated, false);
        yield* pieces.splice(0);
      }
    } finally {
      chunks.destroy();
    }
    entry.ondata?.(null, new Uint8Array(), true);
  }
  zip.end();
  yield* pieces;
}
