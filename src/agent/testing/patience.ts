import { onTestFinished, vi } from 'vitest';

/** A request that is never answered is given up a hundred times sooner, until the test ends. */
export function shortenPatience(): void {
  const { timeout } = AbortSignal;
  const limit = vi.spyOn(AbortSignal, 'timeout').mockImplementation((ms) => timeout(Math.ceil(ms / 100)));
  onTestFinished(() => limit.mockRestore());
}
