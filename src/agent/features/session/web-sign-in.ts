/*
 * Signs an agent in from the web, by SSO, by a code or by a phone number. Each way asks the
 * backend for a session, stores its cookies, fills the store through applySession and dispatches
 * setRegistrationSucceeded, on which the session watchers start their work. Failures part ways:
 * SSO marks the backend as down, while a registration first looks at whether just the number was
 * refused.
 */
import type { PayloadAction } from '@reduxjs/toolkit';
import { call, put, select } from 'typed-redux-saga';
import {
  ErrorResponse,
  isFinalRefusal,
  mapSessionDetails,
  PhoneSessionApi,
  SsoSessionApi,
  WebSessionApi,
} from '../../backend';
import {
  appLogger,
  BackendErrorCode,
  sessionCookieNames as names,
  removeCookies,
  replaceAddress,
  type SessionDetails,
} from '../../model';
import {
  appConfigActions,
  authenticationActions,
  backendActions,
  registrationActions,
  type SsoSignIn,
  selectAuthentication,
} from '../../state';
import { adoptBackendCookie, setCookieIfGiven, storeSessionCookies } from './session-cookies';
import { applySession, failSignIn } from './sign-in-steps';

/**
 * The number travels in the action, so a second attempt is a new action with another number.
 */
type RegistrationRequest = PayloadAction<{ phoneNumber: string }>;

/**
 * Refusals of the number, not of the agent. The element type is unknown so that includes() also
 * takes a code that is undefined.
 */
const numberRefusals: unknown[] = [BackendErrorCode.PHONE_EXT_IS_INVALID, BackendErrorCode.PHONE_EXT_IN_USE];

/** A link may have named a wrong one, which would refuse every later sign-in too. */
function forgetRefusingBackend(error: unknown): void {
  // After an error of another kind the cookies stay, and the next attempt still finds the same
  // backend.
  if (!isFinalRefusal(error)) return;
  removeCookies(names.podId, names.soapUrl, names.signalRUrl);
  // As a relative URL, '.' stands for the current folder without query or hash, so the parameters
  // of a link go too.
  replaceAddress('.');
}

export function* createSsoSession({ payload }: PayloadAction<SsoSignIn>) {
  try {
    const answer = yield* call(SsoSessionApi.createSession, payload);
    const sessionDetails = mapSessionDetails(answer?.sessionDetails);
    const loggedOutUrl = answer?.loggedOutUrl;
    // The cookies are in place before anything is dispatched, so a saga that starts on the actions
    // below can already read them.
    adoptBackendCookie();
    storeSessionCookies(sessionDetails.session);
    setCookieIfGiven(names.loggedOutUrl, loggedOutUrl);
    yield* call(applySession, sessionDetails);
    yield* put(appConfigActions.setAppType('sso'));
    yield* put(authenticationActions.setSsoAuthenticationSucceeded({ loggedOutUrl, sessionDetails }));
    // Comes last, so the watchers of this action find the session, the app type and the
    // authentication already in the store.
    yield* put(registrationActions.setRegistrationSucceeded());
  } catch (error) {
    forgetRefusingBackend(error);
    yield* call(failSignIn, 'Error in createSsoSession', error, authenticationActions.setSsoAuthenticationFailed());
  }
}

/**
 * Shared by both kinds of registration. Here success is announced before the session is applied,
 * unlike in createSsoSession, so a watcher of that action can't count on the agent's status being
 * in the store.
 */
function* completeRegistration(details: SessionDetails) {
  storeSessionCookies(details.session);
  yield* put(registrationActions.setRegistrationSucceeded());
  yield* call(applySession, details);
}

/** The agent may try again, with another number too, unless the backend refuses the sign-in itself. */
function* failRegistration(error: unknown, name: string) {
  // An error that isn't an ErrorResponse, such as a lost connection, gives status 0 and no code:
  // it counts neither as a refused number nor as a refused sign-in.
  const { status = 0, code } = error instanceof ErrorResponse ? error : {};
  const isNumberRefused = numberRefusals.includes(code);
  if (!isNumberRefused) forgetRefusingBackend(error);
  appLogger.error({ logContext: 'Authentication', message: `Error in ${name}`, contents: error });
  yield* put(registrationActions.setRegistrationFailed());
  // A 403 with PHONE_EXT_IN_USE leaves the backend up, so the agent can enter another number; a
  // 403 with another code marks it as down.
  if (!isNumberRefused && [401, 403].includes(status)) yield* put(backendActions.setStatus({ isDown: true }));
}

function* createUCodeSession({ payload: { phoneNumber } }: RegistrationRequest, uCode: string, podId?: string) {
  try {
    const answer = yield* call(WebSessionApi.createSession, { uCode, podId, phoneNumber });
    const signOutUrl = answer?.signOutUrl;
    const sessionDetails = mapSessionDetails(answer);
    // Set on the mapped session before completeRegistration, so that the cookies and the success
    // action below both carry it.
    sessionDetails.session.signOutUrl = signOutUrl;
    adoptBackendCookie();
    setCookieIfGiven(names.loggedOutUrl, signOutUrl);
    yield* call(completeRegistration, sessionDetails);
    yield* put(authenticationActions.setUcodeAuthenticationSucceeded({ signOutUrl, sessionDetails }));
  } catch (error) {
    yield* call(failRegistration, error, 'createUCodeSession');
  }
}

function* registerStsPhone({ payload }: RegistrationRequest) {
  try {
    // The inner call runs first; its answer goes on as the session details without mapping.
    yield* call(completeRegistration, yield* call(PhoneSessionApi.getPhoneSessionId, payload));
  } catch (error) {
    yield* call(failRegistration, error, 'registerStsPhone');
  }
}

export function* registerPhone(request: RegistrationRequest) {
  const { type, uCodeAuthentication } = yield* select(selectAuthentication);
  if (type === 'ucode')
    yield* call(createUCodeSession, request, uCodeAuthentication.uCode ?? '', uCodeAuthentication.podId);
  else yield* call(registerStsPhone, request);
}
