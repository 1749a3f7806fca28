/*
 * Tracks how the agent signs in and the session that results. Three kinds of sign-in keep their
 * results in separate fields, and a request action records in `type` which kind was started last.
 * `selectSession` looks through the three results in the order mirrow, SSO, uCode and takes the
 * first one present, so a stored mirrow session hides the others. Nothing in this slice sets
 * `isAuthenticated` back to false.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { SessionDetails } from '../model';
import { setterFor, signal } from './reducers';
import { failed, markFailed, type RequestState, settled } from './requests';
import type { RootState } from './root';

export interface MirrowSignIn {
  accessToken: string;
  phoneNumber: string;
  podId: string | number;
}

export interface SsoSignIn {
  code: string;
  podId: string;
}

export interface SsoSession {
  loggedOutUrl?: string;
  sessionDetails: SessionDetails;
}

export interface UCodeSession {
  signOutUrl?: string;
  sessionDetails: SessionDetails;
}

export interface AuthenticationState {
  isAuthenticated: boolean;
  type?: 'mirrow' | 'sso' | 'ucode';
  mirrowAuthentication: RequestState<SessionDetails | undefined>;
  ssoAuthentication: RequestState<SsoSession | undefined>;
  /**
   * Not a request state like the two above: it keeps the code and pod that were asked for, and has
   * no place for loading or failure.
   */
  uCodeAuthentication: { uCode?: string; podId?: string; value?: UCodeSession };
}

const initialState: AuthenticationState = {
  isAuthenticated: false,
  mirrowAuthentication: settled(undefined),
  ssoAuthentication: settled(undefined),
  uCodeAuthentication: {},
};

const set = setterFor<AuthenticationState>();

export const authenticationSlice = createSlice({
  name: 'authentication',
  initialState,
  reducers: {
    setIsAuthenticated(state) {
      state.isAuthenticated = true;
    },
    setAuthenticationType: set('type'),
    goToStatisticsPage: signal(),
    // The sign-in data isn't stored; the unused parameter is there to give the action creator its
    // payload type.
    setMirrowAuthenticationRequested(state, _action: PayloadAction<MirrowSignIn>) {
      state.type = 'mirrow';
      // Only the flag changes, so a session from an earlier sign-in stays readable while the new
      // request runs.
      state.mirrowAuthentication.isLoading = true;
    },
    // Stores the session but leaves `isAuthenticated` alone, unlike the other two successes; for
    // this kind of sign-in `setIsAuthenticated` has to be dispatched as well.
    setMirrowAuthenticationSucceeded(state, { payload }: PayloadAction<SessionDetails>) {
      state.mirrowAuthentication = settled(payload);
    },
    setMirrowAuthenticationFailed(state) {
      markFailed(state.mirrowAuthentication);
    },
    setSsoAuthenticationRequested(state, _action: PayloadAction<SsoSignIn>) {
      state.type = 'sso';
      state.ssoAuthentication.isLoading = true;
    },
    setSsoAuthenticationSucceeded(state, { payload }: PayloadAction<SsoSession>) {
      state.isAuthenticated = true;
      state.ssoAuthentication = settled(payload);
    },
    setSsoAuthenticationFailed(state) {
      // Builds a new state with no value, so a failed attempt also discards an SSO session stored
      // earlier.
      state.ssoAuthentication = failed(undefined);
    },
    setUCodeAuthenticationRequested(state, { payload }: PayloadAction<{ uCode: string; podId?: string }>) {
      state.type = 'ucode';
      state.uCodeAuthentication.uCode = payload.uCode;
      state.uCodeAuthentication.podId = payload.podId;
    },
    setUcodeAuthenticationSucceeded(state, { payload }: PayloadAction<UCodeSession>) {
      state.isAuthenticated = true;
      state.uCodeAuthentication.value = payload;
    },
  },
});

export const authenticationActions = authenticationSlice.actions;

export const selectAuthentication = (state: RootState) => state.authentication;
export const selectIsAuthenticated = (state: RootState) => state.authentication.isAuthenticated;

/** The session of whichever sign-in succeeded. */
export const selectSession = ({ authentication }: RootState) =>
  (
    authentication.mirrowAuthentication.value ??
    authentication.ssoAuthentication.value?.sessionDetails ??
    authentication.uCodeAuthentication.value?.sessionDetails
  )?.session;
