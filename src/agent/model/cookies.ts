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

let memory: Map<string, string> | undefined;

/** The session id is a credential, and the browser writes its cookies to disk. Only a page that reloads needs real ones. */
export function keepCookiesInMemory(inMemory: boolean): void {
  memory = inMemory ? (memory ?? new Map()) : undefined;
}

function attributes(): Cookies.CookieAttributes {
  const isLocal = location.protocol === 'http:' || location.hostname.startsWith('local');
  return isLocal ? {} : { sameSite: 'none', secure: true };
}

export function setCookie(name: string, value: string, expires?: number | Date): void {
  if (memory) memory.set(name, value);
  else Cookies.set(name, value, { ...attributes(), expires });
}

export function getCookie(name: string): string | undefined {
  return memory ? memory.get(name) : Cookies.get(name);
}

export function removeCookie(name: string): void {
  if (memory) memory.delete(name);
  else Cookies.remove(name, attributes());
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
