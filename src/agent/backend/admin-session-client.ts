/*
 * Signs an agent in through the portal and keeps what is needed between page loads in cookies.
 * createAdminSession begins the sign-in, stores the session and the return address, and gives the
 * address to visit. When the portal has sent the agent back, getAdminTokenDetails exchanges the
 * code with the help of those cookies.
 */
import { pathOf } from '#shared/contact-center/endpoint';
import type { ProxyEnvelope } from '#shared/contact-center/proxy';
import { type PortalRedirect, portalEndpoints } from '#shared/contact-center/session';
import { appLogger, getCookie, sessionCookieNames as names, setCookie } from '../model';
import { queryText } from './call-backend';
import { AppManager } from './gateway';

const defaultReferrer = 'tessmoor';

type Processing = (answer: ProxyEnvelope) => void;

const parameter = (name: string) => new URLSearchParams(location.search).get(name) ?? undefined;
const withAdminSession = () => ({ Cookie: getCookie(names.adminSession) });
/**
 * Keeps the name and value and drops the attributes: 'SESSION=abc; Path=/' gives 'SESSION=abc'.
 */
const firstCookieOf = ({ headers }: ProxyEnvelope) => headers?.['set-cookie']?.[0]?.split(';')[0];

function get<Data>(url: string, headers?: { Cookie?: string }) {
  return AppManager.getInstance().get<Data>({ url, headers, isAuth: true });
}

/** It becomes part of a path, so nothing but a host may come from the address. */
function referrerFor(address: string): string {
  // Split at its slashes, an address gives the scheme, an empty piece and then the host with its
  // port. With fewer than two slashes the host is empty, fails the pattern and leads to the
  // default.
  const host = address.split('/')[2] ?? '';
  return /^[a-z\d]([a-z\d.-]*[a-z\d])?(:\d+)?$/i.test(host) ? `${defaultReferrer}-${host}` : defaultReferrer;
}

/**
 * An issuer in the address wins. Next comes the referring page, but only inside a frame and if its
 * address does not contain this host name, then the last referrer that worked, then the default.
 */
function chooseReferrer(): string {
  const issuer = parameter('issuer');
  if (issuer !== undefined) return referrerFor(issuer);
  const { referrer } = document;
  if (referrer && !referrer.includes(location.hostname) && AdminSessionClient.inIframe()) return referrerFor(referrer);
  return getCookie(names.lastSuccessfulReferrer) || defaultReferrer;
}

export function captureAdminSessionCookie(answer: ProxyEnvelope): void {
  const cookie = firstCookieOf(answer);
  if (cookie && /SESSION(ID)?=/.test(cookie)) setCookie(names.adminSession, cookie);
}

/** The session with the administrative portal, through which an agent signs in outside the desktop. */
export const AdminSessionClient = {
  // Resolves to true or rejects with false, so a caller has to handle the rejection and not test
  // the result.
  async hasValidSession(): Promise<true> {
    try {
      // The time makes each address different, so a cached answer is not taken for the present
      // state.
      await get(`${portalEndpoints.checkSession.path}?_${Date.now()}`, withAdminSession());
    } catch (error) {
      // A portal without the check has let the request through.
      if (!(error instanceof Error && error.message === '404')) return Promise.reject(false);
    }
    return true;
  },

  /** Gives the address at which the agent signs in. */
  async createAdminSession(returnUrl: string, scope: string, preAuthProcessing?: Processing) {
    appLogger.info({ logContext: 'Authentication', message: 'No valid session, creating on' });
    // A stored referrer is reused unless the address names an issuer, which has to be evaluated
    // anew.
    const referrer = (!parameter('issuer') && getCookie(names.referrer)) || AdminSessionClient.setAdminReferrer();
    const query = queryText({ scope, sid: getCookie(names.sid) || undefined });
    const answer = await get<PortalRedirect>(pathOf(portalEndpoints.beginSignIn, { referrer }) + query);
    preAuthProcessing?.(answer);
    const cookie = firstCookieOf(answer);
    if (!cookie) throw new Error('The portal answered without a session');
    // Stored only once the portal has given a session, so a failed start leaves the earlier
    // cookies as they were.
    setCookie(names.returnUrl, returnUrl);
    setCookie(names.adminSession, cookie);
    return answer.data?.type === 'simulated' ? returnUrl : answer.data?.Location;
  },

  /** Exchanges the code with which the portal has sent the agent back. */
  async getAdminTokenDetails(postAuthProcessing: Processing) {
    // The referrer is part of the path, so the one stored at the start of the sign-in is used
    // again if its cookie is still there.
    const referrer = getCookie(names.referrer) || AdminSessionClient.setAdminReferrer();
    const query = queryText({ code: parameter('code'), state: parameter('state') });
    const answer = await get(pathOf(portalEndpoints.exchangeCode, { referrer }) + query, withAdminSession());
    postAuthProcessing(answer);
    // JSON.stringify gives undefined for undefined, so missing data is stored as the text 'null'.
    setCookie(names.adminInfo, JSON.stringify(answer.data ?? null));
    // Reached only when the exchange has not thrown; chooseReferrer falls back on this value
    // later.
    setCookie(names.lastSuccessfulReferrer, referrer);
    const authorization = answer.headers?.authorization;
    if (typeof authorization === 'string') setCookie(names.authorization, authorization);
    return getCookie(names.returnUrl);
  },

  setAdminReferrer(): string {
    const referrer = chooseReferrer();
    setCookie(names.referrer, referrer);
    return referrer;
  },

  inIframe(): boolean {
    try {
      return window.self !== window.top;
    } catch {
      // A browser that refuses the comparison is taken to be showing the page in a frame.
      return true;
    }
  },
};
