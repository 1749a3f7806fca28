import type { PayloadAction } from '@reduxjs/toolkit';
import { call, put, select } from 'typed-redux-saga';
import { mapSessionDetails, PhoneSessionApi, SsoSessionApi, WebSessionApi } from '../../backend';
import { type SessionDetails, sessionCookieNames } from '../../model';
import {
  appConfigActions,
  authenticationActions,
  registrationActions,
  type SsoSignIn,
  selectAuthentication,
} from '../../state';
import { adoptBackendCookie, setCookieIfGiven, storeSessionCookies } from './session-cookies';
import { applySession, failSignIn } from './sign-in-steps';

type RegistrationRequest = PayloadAction<{ phoneNumber: string }>;

export function* createSsoSession({ payload }: PayloadAction<SsoSignIn>) {
  try {
    const answer = yield* call(SsoSessionApi.createSession, payload);
    const sessionDetails = mapSessionDetails(answer?.sessionDetails);
    const loggedOutUrl = answer?.loggedOutUrl;
    adoptBackendCookie();
    storeSessionCookies(sessionDetails.session);
    setCookieIfGiven(sessionCookieNames.loggedOutUrl, loggedOutUrl);
    yield* call(applySession, sessionDetails);
    yield* put(appConfigActions.setAppType('sso'));
    yield* put(authenticationActions.setSsoAuthenticationSucceeded({ loggedOutUrl, sessionDetails }));
    yield* put(registrationActions.setRegistrationSucceeded());
  } catch (error) {
    yield* call(failSignIn, 'Error in createSsoSession', error, authenticationActions.setSsoAuthenticationFailed());
  }
}

function* completeRegistration(details: SessionDetails) {
  storeSessionCookies(details.session);
  yield* put(registrationActions.setRegistrationSucceeded());
  yield* call(applySession, details);
}

function* failRegistration(error: unknown, name: string) {
  yield* call(failSignIn, `Error in ${name}`, error, registrationActions.setRegistrationFailed());
}

function* createUCodeSession({ payload: { phoneNumber } }: RegistrationRequest, uCode: string, podId?: string) {
  try {
    const answer = yield* call(WebSessionApi.createSession, { uCode, podId, phoneNumber });
    const signOutUrl = answer?.signOutUrl;
    const sessionDetails = mapSessionDetails(answer);
    sessionDetails.session.signOutUrl = signOutUrl;
    adoptBackendCookie();
    setCookieIfGiven(sessionCookieNames.loggedOutUrl, signOutUrl);
    yield* call(completeRegistration, sessionDetails);
    yield* put(authenticationActions.setUcodeAuthenticationSucceeded({ signOutUrl, sessionDetails }));
  } catch (error) {
    yield* call(failRegistration, error, 'createUCodeSession');
  }
}

function* registerStsPhone({ payload }: RegistrationRequest) {
  try {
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
