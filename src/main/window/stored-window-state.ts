import * as v from 'valibot';
import type { AppWindowState } from '#shared/channels/types';

const coordinate = v.pipe(v.number(), v.integer());
const length = v.pipe(coordinate, v.minValue(1));
const flag = v.optional(v.boolean(), false);

const storedWindowState = v.object({
  isFullscreen: flag,
  maximized: flag,
  minimized: flag,
  size: v.strictTuple([length, length]),
  position: v.strictTuple([coordinate, coordinate]),
  inTray: v.optional(v.boolean()),
  hidden: v.optional(v.boolean()),
});

/** Pages and editors can write the storage too. What is no window state counts as none. */
export function parseStoredWindowState(stored: unknown): AppWindowState | undefined {
  const { success, output } = v.safeParse(storedWindowState, stored);
  return success ? output : undefined;
}
