import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { signal } from './reducers';
import type { RootState } from './root';

export type ConnectionErrorType = 'noInternetConnection' | 'noSignalRConnection';

/** The message code that stands while the backend has not taken the agent's status. */
export const STATUS_NOT_SAVED = 'StatusUpdateFailed';

export const CLASSIFICATION_NOT_SAVED = 'ClassificationSaveFailed';

export interface ErrorState {
  isInError: boolean;
  show: boolean;
  /** A backend's text, or a code that the error bar has a text for. */
  message?: string;
  type?: ConnectionErrorType;
}

const initialState: ErrorState = { isInError: false, show: false };

export const errorSlice = createSlice({
  name: 'error',
  initialState,
  reducers: {
    showError: (_state, { payload }: PayloadAction<Pick<ErrorState, 'message' | 'type'>>) => ({
      isInError: true,
      show: true,
      message: payload.message,
      type: payload.type,
    }),
    showNoConnectionError(state, { payload }: PayloadAction<{ type: ConnectionErrorType }>) {
      state.isInError = true;
      state.show = true;
      if (state.type === 'noInternetConnection') return;
      state.type = payload.type;
      state.message = undefined;
    },
    hideError(state) {
      state.show = false;
      // A lost connection stays an error, out of sight, until it is back.
      if (state.type) return;
      state.isInError = false;
      state.message = undefined;
    },
    /** What failed with the former interaction. What still waits to be saved is told on. */
    forgetFormerInteraction: (state) =>
      state.type || state.message === STATUS_NOT_SAVED || state.message === CLASSIFICATION_NOT_SAVED
        ? state
        : initialState,
    resetError: () => initialState,
    hideNoConnectionError: signal(),
  },
});

export const errorActions = errorSlice.actions;

export const selectError = (state: RootState) => state.error;
export const selectErrorType = (state: RootState) => state.error.type;
export const selectIsConnectionError = (state: RootState) => state.error.isInError && !!state.error.type;
