/*
 * Opens one connection to an X display and reads single pixels of its root window over it, with
 * the callbacks turned into promises, until `close` ends the connection.
 */
import { createRequire } from 'node:module';

type Reply<Value> = (error: Error | undefined, value: Value) => void;

interface XDisplay {
  screen: [{ root: number }];
  client: {
    GetImage(
      format: 2,
      window: number,
      x: number,
      y: number,
      width: 1,
      height: 1,
      planes: number,
      reply: Reply<{ data: Buffer }>,
    ): void;
    terminate(): void;
  };
}

const x11: { createClient(options: object, reply: Reply<XDisplay>): void } = createRequire(import.meta.url)('x11');

const ask = <Value>(request: (reply: Reply<Value>) => void) =>
  new Promise<Value>((resolve, reject) => request((error, value) => (error ? reject(error) : resolve(value))));

/** Reads what an X display really shows. Colours are given as "#rrggbb". */
export async function openScreen(display: string | undefined) {
  const { client, screen } = await ask<XDisplay>((reply) => x11.createClient({ display, shm: false }, reply));
  return {
    async colourAt(x: number, y: number): Promise<string> {
      const { data } = await ask<{ data: Buffer }>((reply) =>
        client.GetImage(2, screen[0].root, x, y, 1, 1, 0xffffff, reply),
      );
      // The lowest byte is blue, so the bytes ff 00 00 are read as 0xff. Without the padding that
      // would give "#ff" instead of "#0000ff".
      return `#${data.readUIntLE(0, 3).toString(16).padStart(6, '0')}`;
    },
    close: () => client.terminate(),
  };
}
