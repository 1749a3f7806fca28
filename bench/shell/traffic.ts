/** Messages in one turn. */
export const count = 2000;
/**
 * JSON text rather than an object, so that it can be pasted into scripts as a literal.
 */
export const payload =
  '{"type":"presence:changed","payload":{"userId":"4711","status":"available","since":1700000000}}';

/** In milliseconds. */
export async function timed(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}
