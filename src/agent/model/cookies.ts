import Cookies from 'js-cookie';

export const sessionCookieNames = {
  appSession: 'app.session',
  adminSession: 'admin.session',
  sessionId: 'secondary.session',
  soapUrl: 'secondary.session.url',
  signalRUrl: 'secondary.session.signalRUrl',
  emailUrl: 'secondary.session.emailUrl',
  emailODataUrl: 'secondary.session.emailODataUrl',
  loggedOutUrl: 'loggedOutUrl',
  returnUrl: 'returnUrl',
  podId: 'podId',
  sid: 'sid',
  authorization: 'authorization',
  adminInfo: 'admin.info',
  referrer: 'referrer',
  lastSuccessfulReferrer: 'lastSuccessfulReferrer',
} as const;

const tabKey = 'cookies';

let own: Map<string, string> | undefined;
let isShared = true;

/** The session id is a credential, and the browser writes its cookies to disk. Only a page that reloads needs real ones. */
export function keepCookiesInMemory(): void {
  if (isShared) own = new Map();
  isShared = false;
}

/** A tab starts with the browser's cookies. From then on it keeps its own, as every other tab that signs in changes them. */
export function keepCookiesOfTab(): void {
  own = new Map(Object.entries(JSON.parse(sessionStorage.getItem(tabKey) ?? 'null') ?? Cookies.get()));
  isShared = true;
}

function keepForReload(): void {
  if (own) sessionStorage.setItem(tabKey, JSON.stringify(Object.fromEntries(own)));
}

function attributes(): Cookies.CookieAttributes {
  const isLocal = location.protocol === 'http:' || location.hostname.startsWith('local');
  return isLocal ? {} : { sameSite: 'none', secure: true };
}

export function setCookie(name: string, value: string, expires?: number | Date): void {
  own?.set(name, value);
  if (!isShared) return;
  Cookies.set(name, value, { ...attributes(), expires });
  keepForReload();
}

export function getCookie(name: string): string | undefined {
  return own ? own.get(name) : Cookies.get(name);
}

export function removeCookie(name: string): void {
  own?.delete(name);
  if (!isShared) return;
  Cookies.remove(name, attributes());
  keepForReload();
}

export function removeCookies(...names: string[]): void {
  for (const name of names) removeCookie(name);
}

export function getSessionId(): string | undefined {
  return getCookie(sessionCookieNames.sessionId);
}

/** `requireSessionId()` reads and checks the current session's id. */
export function requireSessionId(sessionId = getSessionId()): string {
  if (!sessionId) throw new Error('sessionId is required');
  return sessionId;
}
