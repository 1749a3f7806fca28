/*
 * Waits until one pixel of an X display has a given colour. The connection is made once and closed
 * in the cleanup, while the function returned can be called for one colour after another and asks
 * for the pixel anew in each round. Connecting and asking both go through one helper that turns a
 * callback into a promise.
 */
import { createRequire } from 'node:module';
import { setTimeout as delay } from 'node:timers/promises';
import type { Workbench } from '../figure';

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

/** @returns Waits until a point of the screen has a colour, given as "#rrggbb". */
export async function watchPixel({ env, afterwards }: Workbench, x: number, y: number) {
  const { client, screen } = await ask<XDisplay>((reply) =>
    x11.createClient({ display: env.DISPLAY, shm: false }, reply),
  );
  afterwards(() => client.terminate());

  return async (colour: string): Promise<void> => {
    const signal = AbortSignal.timeout(60_000);
    for (;;) {
      const { data } = await ask<{ data: Buffer }>((reply) =>
        client.GetImage(2, screen[0].root, x, y, 1, 1, 0xffffff, reply),
      );
      // Read from the lowest byte up, e5 88 1e gives 0x1e88e5, the number that "#1e88e5" parses
      // to.
      if (data.readUIntLE(0, 3) === Number.parseInt(colour.slice(1), 16)) return;
      // After 60 seconds the signal makes this pause reject, which ends the wait.
      await delay(1, undefined, { signal });
    }
  };
}
