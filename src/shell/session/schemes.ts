/** By the scheme's name in lower case. */
export const schemeHandlers = new Map<string, (url: string) => void>();

/** Hands an address to its scheme's handler. False when there is none. */
export function takeScheme(url: string): boolean {
  const handler = schemeHandlers.get(url.slice(0, url.indexOf(':')));
  handler?.(url);
  return handler !== undefined;
}
