import { setTimeout as delay } from 'node:timers/promises';
import { openScreen } from '../../test/support/screen-pixels';
import type { Workbench } from '../figure';

/** @returns Waits until a point of the screen has a colour, given as "#rrggbb". */
export async function watchPixel({ env, afterwards }: Workbench, x: number, y: number) {
  const screen = await openScreen(env.DISPLAY);
  afterwards(screen.close);

  return async (colour: string): Promise<void> => {
    const signal = AbortSignal.timeout(60_000);
    while ((await screen.colourAt(x, y)) !== colour.toLowerCase()) await delay(1, undefined, { signal });
  };
}
