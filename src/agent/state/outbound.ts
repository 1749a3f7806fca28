/*
 * Follows an outgoing call attempt: the number dialled, the state of the dialling and of its
 * cancelling, and the data of a dialout that the server initiated. Each of the three operations
 * goes through loading to settled or failed, and its whole record is replaced at each step. A
 * flag's value turns true on success alone. The reducers check no order, so an outcome must be
 * dispatched after its request.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { DispositionData, ServerInitiatedCallType } from '../model';
import { signal } from './reducers';
import { type FlagState, failed, flagOff, loading, type RequestState, settled } from './requests';
import type { RootState } from './root';

export interface OutboundCall {
  requestId: string;
  phoneNumber: string;
  callingName?: string;
  callingNumber?: string;
}

export interface ServerInitiatedDialoutInfo {
  dialoutId?: string;
  clientCallTrackingInfo?: Pick<DispositionData, 'callerType' | 'mainSubject' | 'subSubject' | 'notes'>;
  extraInfo?: string;
  destination?: string;
  screenPopUrl?: string;
  type?: ServerInitiatedCallType;
}

export interface OutboundState {
  callOutbound: Partial<OutboundCall>;
  dialout: FlagState;
  isCanceled: FlagState;
  serverInitiatedDialoutInfo: RequestState<ServerInitiatedDialoutInfo | undefined>;
}

const initialState: OutboundState = {
  callOutbound: {},
  dialout: flagOff,
  isCanceled: flagOff,
  serverInitiatedDialoutInfo: settled(undefined),
};

export const outboundSlice = createSlice({
  name: 'outbound',
  initialState,
  reducers: {
    outboundCallRequested(state, { payload }: PayloadAction<OutboundCall>) {
      state.dialout = loading(false);
      // Neither outcome touches this, so the number can still be read after a failure. The next
      // request replaces it whole: a callingName it lacks does not carry over.
      state.callOutbound = payload;
    },
    outboundCallFailed(state) {
      state.dialout = failed(false);
    },
    outboundCallSucceeded(state) {
      state.dialout = settled(true);
    },
    /** With the number to offer, if there is one. It is empty after a link without any. */
    startDiallingOutRequested: signal<string | undefined>(),
    cancelDiallingOutRequested(state) {
      state.isCanceled = loading(false);
    },
    cancelDiallingOutFailed(state) {
      state.isCanceled = failed(false);
    },
    cancelDiallingOutSucceeded(state) {
      state.isCanceled = settled(true);
    },
    setServerInitiatedDialoutInfoRequested(state) {
      // The former info is dropped here already, so readers get undefined until the success
      // arrives, and after a failure too.
      state.serverInitiatedDialoutInfo = loading(undefined);
    },
    setServerInitiatedDialoutInfoFailed(state) {
      state.serverInitiatedDialoutInfo = failed(undefined);
    },
    setServerInitiatedDialoutInfoSucceeded(state, { payload }: PayloadAction<ServerInitiatedDialoutInfo | undefined>) {
      state.serverInitiatedDialoutInfo = settled(payload);
    },
    clearDiallingOutState: () => initialState,
    // Ends loading and success as well as the error, but keeps callOutbound and isCanceled, which
    // clearDiallingOutState would reset.
    clearDiallingOutError(state) {
      state.dialout = flagOff;
    },
  },
});

export const outboundActions = outboundSlice.actions;

export const selectServerInitiatedDialoutInfo = (state: RootState) => state.outbound.serverInitiatedDialoutInfo;
export const selectIsDialoutInError = (state: RootState) => state.outbound.dialout.isInError;
