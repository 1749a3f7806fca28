let refusedUntil = 0;

/** Who presses Close or Enter again as a slow close ends hasn't seen the next chat yet. Later, a quick hand means it. */
export function refuseLatePresses(closingMs: number): void {
  if (closingMs > 500) refusedUntil = performance.now() + 250;
}

export const isLatePress = () => performance.now() < refusedUntil;
