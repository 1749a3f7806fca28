/*
 * Tracks two requests: registering a phone number and unregistering a session. The first keeps its
 * flags beside isRegistered and the number, the second keeps the session id as the value of a
 * request record. They do not affect each other, so unregistering leaves isRegistered as the last
 * registration step set it.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { signal } from './reducers';
import { loading, markFailed, markSettled, type RequestState, type RequestStatus, settled } from './requests';
import type { RootState } from './root';

export interface RegistrationState {
  phoneNumberRegistration: RequestStatus & { isRegistered: boolean; phoneNumber?: string };
  unregisterState: RequestState<{ sessionId?: string }>;
}

const initialState: RegistrationState = {
  phoneNumberRegistration: { isInError: false, isLoading: false, isRegistered: false },
  unregisterState: settled({}),
};

export const registrationSlice = createSlice({
  name: 'registration',
  initialState,
  reducers: {
    // Even a number registered before counts as unregistered from here until the success. The
    // outcomes carry no number, so the one stored now stays through both.
    setRegistrationRequested(state, { payload: { phoneNumber } }: PayloadAction<{ phoneNumber: string }>) {
      state.phoneNumberRegistration = { isLoading: true, isInError: false, isRegistered: false, phoneNumber };
    },
    setRegistrationFailed(state) {
      markFailed(state.phoneNumberRegistration);
      // The mark sets the two flags alone, so this is needed for a failure that arrives while
      // isRegistered is still true.
      state.phoneNumberRegistration.isRegistered = false;
    },
    setRegistrationSucceeded(state) {
      markSettled(state.phoneNumberRegistration);
      state.phoneNumberRegistration.isRegistered = true;
    },
    /** What still waits to be sent goes now: the backend refuses it once the session is gone. */
    unregisterAnnounced: signal(),
    setUnregisterRequested(state, { payload }: PayloadAction<{ sessionId: string }>) {
      state.unregisterState = loading(payload);
    },
    setUnregisterFailed(state) {
      // The value keeps the sessionId of the request.
      markFailed(state.unregisterState);
    },
    setUnregisterSucceeded(state) {
      markSettled(state.unregisterState);
    },
  },
});

export const registrationActions = registrationSlice.actions;

export const selectIsPhoneRegistered = (state: RootState) => state.registration.phoneNumberRegistration.isRegistered;
export const selectIsUnregistering = (state: RootState) => state.registration.unregisterState.isLoading;
