/*
 * Holds the status of the SignalR connection together with its URL, starting as disconnected with
 * no URL. The slice also carries clientRegistered, which leaves the state alone and exists for the
 * workers that listen.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { SignalRConnectionStatus } from '../model';
import { signal } from './reducers';
import type { RootState } from './root';

export interface SignalRStatusState {
  status: SignalRConnectionStatus;
  url: string | null;
}

const initialState: SignalRStatusState = { status: SignalRConnectionStatus.disconnected, url: null };

export const signalRStatusSlice = createSlice({
  name: 'signalRStatus',
  initialState,
  reducers: {
    // Nothing of the former state is merged in, so the payload must carry both members.
    setSignalRStatus: (_state, { payload }: PayloadAction<SignalRStatusState>) => ({ ...payload }),
    /** After every new connection. What the hubs said before may be lost. */
    clientRegistered: signal(),
  },
});

export const signalRStatusActions = signalRStatusSlice.actions;

export const selectSignalRStatus = (state: RootState) => state.signalRStatus;
