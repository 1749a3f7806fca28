/*
 * Records whether there is a session, whether it expired and the last error. Status and error have
 * separate actions, and neither clears what the other wrote.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';

export interface SoapSessionState {
  hasSession: boolean;
  sessionExpired?: boolean;
  sessionError?: unknown;
}

const initialState: SoapSessionState = { hasSession: false };

export const soapSessionSlice = createSlice({
  name: 'soapSession',
  initialState,
  reducers: {
    setSoapSessionStatus(state, { payload }: PayloadAction<{ hasSession: boolean; sessionExpired?: boolean }>) {
      state.hasSession = payload.hasSession;
      // A payload without this member clears an earlier true.
      state.sessionExpired = payload.sessionExpired;
    },
    setSoapSessionError(state, { payload }: PayloadAction<{ sessionError: unknown; hasSession?: boolean }>) {
      state.sessionError = payload.sessionError;
    },
  },
});

export const soapSessionActions = soapSessionSlice.actions;
