import { getCookie, sessionCookieNames } from './cookies';

/** From now on a reload leads to the agent's own sign-in. The address it had may hold a code that is good once. */
export function replaceAddress(path: string): void {
  history.replaceState({ signInAddress: getCookie(sessionCookieNames.loggedOutUrl) }, '', path);
}
