const developmentHostWords = ['localhost'];

export function isDevelopmentOrigin(): boolean {
  return developmentHostWords.some((word) => location.origin.includes(word));
}

/** Aids for a developer's console. They exist on development origins only. */
export const pageGlobals = globalThis as {
  sessionUuid?: string;
  store?: unknown;
  lastRequest?: { api: string; requestId?: string };
  lastAction?: unknown;
  previousState?: unknown;
};

/** For addresses that come from outside: opening one must not run a script. */
export function isWebAddress(address = ''): boolean {
  return address !== '' && /^https?:$/.test(URL.parse(address, location.href)?.protocol ?? '');
}

export function findChildById(element: Element | null | undefined, id: string): Element | undefined {
  return [...(element?.children ?? [])].find((child) => child.id === id);
}
