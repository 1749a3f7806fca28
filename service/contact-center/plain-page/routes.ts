/*
 * Turns a sign-in at the portal into a session of the contact center. On the `sts` road
 * `beginSignIn` sets a cookie and points to the portal, `exchangeCode` trades the returned code
 * for a new cookie, and `registerPhone` opens the session with it. The `sso` and `ucode` roads
 * redeem their code and open the session in one call. Codes and cookies are kept by the `Portal`
 * in the shared state.
 */
import { BackendErrorCode } from '#shared/contact-center/result-codes';
import { portalEndpoints, webSignInEndpoints } from '#shared/contact-center/session';
import type { Agent } from '../center/agent';
import { podId } from '../center/settings';
import { BackendRefusal, type BackendRequest, openRoutes } from '../proxy/route';
import { openSession } from '../proxy/sign-in';
import { agentPageOrigin, portalPath, type SignInRoad } from './portal';

type Request = Pick<BackendRequest, 'state'>;

const portalOf = ({ state }: Request) => state.contactCenter.portal;
const signInAddress = ({ state }: Request, road: SignInRoad) => `${agentPageOrigin(state.origin)}${portalPath}/${road}`;
const denial = (message: string) => new BackendRefusal(401, BackendErrorCode.ACCESS_DENIED, message);

/**
 * A pod that is left out counts as this one, so only a different value is refused. Pods are
 * compared as strings, the form in which a query or body brings them.
 */
function admitted(agent: Agent | undefined, pod = String(podId)): Agent {
  if (!agent) throw denial('The sign-in is not valid.');
  if (pod !== String(podId)) throw denial('This pod has no such agent.');
  return agent;
}

/**
 * Looks at the characters alone: `+1 (202) 555-0150` passes, `ext. 12` does not.
 */
function checkPhone(phoneNumber: string): void {
  if (/^\+?[\d ()-]+$/.test(phoneNumber)) return;
  throw new BackendRefusal(400, BackendErrorCode.PHONE_EXT_IS_INVALID, 'That is no phone number.');
}

const portalRoutes = openRoutes(portalEndpoints, {
  checkSession: (request) => void admitted(portalOf(request).agentOf(request.sessionCookie)),

  beginSignIn(request) {
    const { cookie, state } = portalOf(request).begin();
    request.setCookie(cookie);
    return { Location: `${signInAddress(request, 'sts')}?state=${state}` };
  },

  exchangeCode(request) {
    const completed = portalOf(request).complete(request.sessionCookie, request.query.code, request.query.state);
    if (!completed) throw denial('The code is not valid.');
    request.setCookie(completed.cookie);
    return { userName: completed.agent.person.displayName };
  },
});

const sessionRoutes = openRoutes(webSignInEndpoints, {
  createSsoSession(request) {
    // `redeem` runs before the pod is compared, so a wrong pod uses the code up too.
    const agent = admitted(portalOf(request).redeem('sso', request.body.code), request.body.podId);
    return { sessionDetails: openSession(agent, request), loggedOutUrl: signInAddress(request, 'sso') };
  },

  createWebSession(request) {
    // Comes before `redeem`, which deletes the code: after a mistyped number the same code still
    // works.
    checkPhone(request.body.phoneNumber);
    const agent = admitted(portalOf(request).redeem('ucode', request.body.uCode), request.body.podId);
    return { ...openSession(agent, request), signOutUrl: signInAddress(request, 'ucode') };
  },

  // On this road the portal's cookie stays the session's.
  registerPhone(request) {
    const agent = admitted(portalOf(request).agentOf(request.sessionCookie), request.query.podId);
    checkPhone(request.body.phoneNumber);
    return openSession(agent, request, request.sessionCookie);
  },
});

export const plainPageRoutes = [...portalRoutes, ...sessionRoutes];
