import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { SignalRConnectionStatus } from '../model';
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
    setSignalRStatus: (_state, { payload }: PayloadAction<SignalRStatusState>) => ({ ...payload }),
  },
});

export const signalRStatusActions = signalRStatusSlice.actions;

export const selectSignalRStatus = (state: RootState) => state.signalRStatus;
