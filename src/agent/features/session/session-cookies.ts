/*
 * Writes and clears the cookies that describe the current session. Creating a session fills them
 * from the backend's answer, and clearing removes the whole group at once.
 */
import {
  getCookie,
  sessionCookieNames as names,
  rememberSessionId,
  removeCookies,
  type Session,
  setCookie,
} from '../../model';

/**
 * With no value an older cookie of that name stays; it is not removed.
 */
export function setCookieIfGiven(name: string, value: string | undefined): void {
  if (value) setCookie(name, value);
}

/** Right after a session was created: from now on the REST calls carry the cookie of that answer. */
export function adoptBackendCookie(): void {
  setCookieIfGiven(names.adminSession, getCookie(names.appSession));
}

/** Gives the session's id. */
export function storeSessionCookies({ sessionId, signalRUrl, emailUrl, emailODataUrl }: Session): string {
  // Checked first, so that an answer without an id leaves neither a remembered id nor a cookie
  // behind.
  if (!sessionId) throw new Error('The backend answered without a session');
  rememberSessionId(sessionId);
  setCookie(names.sessionId, sessionId);
  setCookieIfGiven(names.signalRUrl, signalRUrl);
  setCookieIfGiven(names.emailUrl, emailUrl);
  setCookieIfGiven(names.emailODataUrl, emailODataUrl);
  return sessionId;
}

/**
 * Leaves out sid and returnUrl: clearSession removes sid itself in the sso mode, and returnUrl
 * outlives the session.
 */
export function clearSessionCookies(): void {
  removeCookies(
    names.adminSession,
    names.appSession,
    names.authorization,
    names.adminInfo,
    names.sessionId,
    names.soapUrl,
    names.signalRUrl,
    names.emailUrl,
    names.emailODataUrl,
    names.podId,
  );
}
