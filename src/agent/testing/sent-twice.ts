import { onTestFinished, vi } from 'vitest';

/** Answers as over a connection that went silent: the browser has sent the request again, and only that is answered. */
export function sentTwice(afterMs: number) {
  const now = performance.now.bind(performance);
  let silentMs = 0;
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => now() + silentMs);
  onTestFinished(() => clock.mockRestore());
  return async (ask: () => Promise<Response>) => {
    await ask();
    silentMs += afterMs;
    return ask();
  };
}
