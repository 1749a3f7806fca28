/**
 * Returns a random version 4 UUID from the platform's Web Crypto.
 */
export function newGuid(): string {
  return crypto.randomUUID();
}
