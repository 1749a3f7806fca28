/** Compares the JSON texts, so the order of keys counts. */
export function deepEqual(one: unknown, other: unknown): boolean {
  return JSON.stringify(one) === JSON.stringify(other);
}
