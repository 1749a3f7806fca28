/** How many milliseconds to wait before the next attempt: a second, and twice as long after each further failure. */
export const growingPause = (failures: number, longestMs: number) => Math.min(1000 * 2 ** (failures - 1), longestMs);
