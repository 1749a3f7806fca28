/*
 * Signs the agent in from the desktop host. createMirrowSession asks the backend for a session,
 * stores its cookies, tells the host the session id and health addresses, and puts the result in
 * the store. finishMirrowSignIn then loads the configuration and lets the host move on. A sign-in
 * cancelled before the backend has answered is cleaned up once the answer comes.
 */
import type { PayloadAction } from '@reduxjs/toolkit';
import { call, cancelled, put, select } from 'typed-redux-saga';
import type { BackendSession } from '#shared/contact-center/session';
import {
  buildSessionHeaders,
  type HubHandlers,
  MirrowSessionApi,
  mapSessionDetails,
  PhoneSessionApi,
} from '../../backend';
import { hostInteropBridge } from '../../host';
import { AgentRoute, removeCookie, type Session, sessionCookieNames } from '../../model';
import {
  appConfigActions,
  authenticationActions,
  type MirrowSignIn,
  registrationActions,
  selectKessaInterop,
} from '../../state';
import { loadApplicationConfig } from './configuration';
import { adoptBackendCookie, storeSessionCookies } from './session-cookies';
import { applySession, failSignIn } from './sign-in-steps';

/**
 * An address the session lacks is skipped; joined blindly it would register "undefined/health".
 */
function registerHealthEndpoints({ emailODataUrl, emailUrl, signalRUrl }: Session): void {
  const endpoints = [
    ['CCA emailOData', emailODataUrl, '/health', 'HealthyText'],
    ['CCA email', emailUrl, '/health', 'HealthyText'],
    ['CCA signalR', signalRUrl, '/ping', 'JSON'],
  ] as const;
  for (const [name, base, path, type] of endpoints) {
    if (base) hostInteropBridge.registerDiagnosticUrl({ name, url: base + path, type });
  }
}

/** The user signed out while the session was being created: the backend must not go on offering it work. */
async function giveUp(created: BackendSession | undefined): Promise<void> {
  // Built before the cookie is removed, because the session headers depend on cookies.
  const headers = buildSessionHeaders(sessionCookieNames.appSession);
  removeCookie(sessionCookieNames.appSession);
  if (created) await PhoneSessionApi.deleteSessionId({ sessionId: created.sessionId }, headers);
}

export function* createMirrowSession({ payload }: PayloadAction<MirrowSignIn>) {
  // Started outside the saga effect, so that the promise is still at hand in `finally` when the
  // saga is cancelled while waiting.
  const creation = MirrowSessionApi.createSession(payload);
  let isUnanswered = true;
  try {
    const details = mapSessionDetails(yield* call(() => creation));
    isUnanswered = false;
    adoptBackendCookie();
    hostInteropBridge.sendSessionId(storeSessionCookies(details.session));
    registerHealthEndpoints(details.session);
    yield* call(applySession, details);
    yield* put(appConfigActions.setAppType('mirrow'));
    yield* put(authenticationActions.setMirrowAuthenticationSucceeded(details));
  } catch (error) {
    yield* call(failSignIn, 'createMirrowSession', error, authenticationActions.setMirrowAuthenticationFailed());
  } finally {
    // Cancellation skips the catch block and arrives here. giveUp runs only if the creation
    // succeeds; allSettled absorbs a rejection from either, as nobody awaits the result.
    if (isUnanswered && (yield* cancelled())) void Promise.allSettled([creation.then(giveUp)]);
  }
}

export function* finishMirrowSignIn(hubHandlers: readonly HubHandlers[]) {
  yield* put(authenticationActions.setIsAuthenticated());
  yield* put(registrationActions.setRegistrationSucceeded());
  // This saga handles its own errors, so the host is released and navigated even when the
  // configuration did not load.
  yield* call(loadApplicationConfig, hubHandlers);
  const host = yield* select(selectKessaInterop);
  host.finishAuthorization();
  yield* call(() => host.navigate(AgentRoute.Statistics));
}
