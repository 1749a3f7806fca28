/*
 * Creates sessions by several sign-in routes and deletes them again, all through callBackend. The
 * token, SSO and web routes pass a content type as their only header and return the backend's own
 * record, while phone registration returns one mapped to the app's model. Failures reach the
 * caller.
 */
import { pathOf } from '#shared/contact-center/endpoint';
import {
  mirrowProviderId,
  sessionEndpoints,
  signInEndpoints,
  webSignInEndpoints,
} from '#shared/contact-center/session';
import { appLogger, getCookie, sessionCookieNames, setCookie } from '../model';
import type { MirrowSignIn, SsoSignIn } from '../state';
import { callBackend, queryText } from './call-backend';
import { buildSessionHeaders } from './session-headers';
import { mapSessionDetails } from './session-record';

const logContext = 'Authentication';
const headers = { contentType: 'application/json' };

export const MirrowSessionApi = {
  async createSession({ accessToken, phoneNumber, podId }: MirrowSignIn) {
    // Set before the request, so it remains even if the sign-in fails; launchedBackend reads the
    // same cookie.
    setCookie(sessionCookieNames.podId, String(podId));
    appLogger.info({ logContext, message: 'Creating session' });
    const body = { accessToken, phoneNumber, podId: String(podId), providerId: mirrowProviderId } as const;
    const session = await callBackend(signInEndpoints.createMirrowSession, {}, { headers, body });
    appLogger.info({ logContext, message: 'Session created' });
    return session;
  },
};

export const SsoSessionApi = {
  createSession: (body: SsoSignIn) => callBackend(webSignInEndpoints.createSsoSession, {}, { headers, body }),
};

export const WebSessionApi = {
  async createSession(body: { uCode: string; podId?: string; phoneNumber: string }) {
    try {
      const session = await callBackend(webSignInEndpoints.createWebSession, {}, { headers, body });
      appLogger.info({ logContext, message: 'Session created' });
      return session;
    } catch (error) {
      appLogger.info({ logContext, message: 'Failed to create session' });
      // The failure is only logged here; the caller still has to handle it.
      throw error;
    }
  },
};

/** Which backend the launch named: a pod, or its two addresses. */
function launchedBackend() {
  // A pod takes precedence over the addresses. Without a pod or a SOAP address the result is
  // empty, even if a SignalR address is stored.
  const podId = getCookie(sessionCookieNames.podId);
  if (podId) return { podId };
  const soap = getCookie(sessionCookieNames.soapUrl);
  return soap ? { soap, signalr: getCookie(sessionCookieNames.signalRUrl) } : {};
}

export const PhoneSessionApi = {
  async getPhoneSessionId(body: { phoneNumber: string }) {
    const query = launchedBackend();
    // Serves the log line alone; callBackend gets the endpoint, body and query separately.
    const apiString = pathOf(webSignInEndpoints.registerPhone, body) + queryText(query);
    appLogger.info({ logContext, message: `STS phone registration/login with apiString of: ${apiString}` });
    return mapSessionDetails(await callBackend(webSignInEndpoints.registerPhone, body, { body, query }));
  },

  // The default headers are built when this is called. A caller that clears the cookies first must
  // build the headers beforehand and pass them in.
  deleteSessionId: (body: { sessionId: string }, headers = buildSessionHeaders()) =>
    callBackend<'/api/session/:sessionId', unknown, undefined>(sessionEndpoints.deleteSession, body, {
      body,
      headers,
      keepalive: true,
    }),
};
