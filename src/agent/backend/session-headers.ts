/*
 * Builds the header record for backend calls from the browser's cookies, with an empty string for
 * a missing one, reading the admin session's cookie unless the caller names another.
 */
import { getCookie, pageGlobals, sessionCookieNames } from '../model';

export interface HeaderRecord {
  authorization?: string;
  Cookie?: string;
  contentType?: string;
  'X-Correlation-ID'?: string;
}

export function buildSessionHeaders(cookieName: string = sessionCookieNames.adminSession): HeaderRecord {
  return {
    authorization: getCookie(sessionCookieNames.authorization) ?? '',
    Cookie: getCookie(cookieName) ?? '',
    contentType: 'application/json;charset=UTF-8',
    'X-Correlation-ID': pageGlobals.sessionUuid,
  };
}
