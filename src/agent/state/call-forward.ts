/*
 * Follows a call being forwarded, either to a number or to an automated destination, for inbound
 * and outbound calls alike. The plain forward action records what is to be forwarded and where,
 * and the requested, succeeded and failed actions then move the progress flags. Both directions
 * share the same reducers and differ only in the `direction` they store. Completing or cancelling
 * a warm transfer is tracked in separate flags that leave the forward's own progress alone.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { CallDirection, Caller, Destination } from '../model';
import type { CallerId } from './caller-id';
import { type FlagState, failed, flagOff, loading, settled } from './requests';
import type { RootState } from './root';

export type TransferType = 'BLIND' | 'CONTROLLED_START';

export interface ForwardToNumber {
  caller: Caller;
  callerId?: CallerId;
  destination?: Destination;
  chosenNumber?: string;
  transferType: TransferType | 'CONTROLLED_COMPLETE';
}

export interface ForwardToAutomatedDestination {
  caller: Caller;
  destination: Destination;
  onSuccess?: () => void;
}

/**
 * Takes over the details of a number transfer as optional fields, since there are none before the
 * first forward. `transferType` is declared anew because the state never holds
 * "CONTROLLED_COMPLETE".
 */
export interface CallForwardState extends Partial<Omit<ForwardToNumber, 'transferType'>> {
  direction?: CallDirection;
  inProgress: boolean;
  /** The request in progress gives the call away, so it can't be cancelled. */
  isHandingOver: boolean;
  inError: boolean;
  completed: boolean;
  transferType: TransferType;
  isCanceled: FlagState;
  isWarmTransferComplete: FlagState;
  cancelTransfer: FlagState;
}

const initialState: CallForwardState = {
  inProgress: false,
  isHandingOver: false,
  inError: false,
  completed: false,
  transferType: 'BLIND',
  isCanceled: flagOff,
  isWarmTransferComplete: flagOff,
  cancelTransfer: flagOff,
};

/**
 * Builds the reducer for one direction. It only stores the details; `inProgress` isn't raised
 * until the matching requested action.
 */
const toNumber =
  (direction: CallDirection) =>
  (state: CallForwardState, { payload }: PayloadAction<ForwardToNumber>) => {
    const { caller, callerId, destination, chosenNumber, transferType } = payload;
    // A blind transfer and the completion of a controlled one both give the call away. Only
    // "CONTROLLED_START" yields false, which keeps the running request cancellable.
    const isHandingOver = transferType !== 'CONTROLLED_START';
    // The payload's `transferType` is left out, so the stored one changes only through
    // `setTransferType` or a reset. An optional detail missing from the payload overwrites the old
    // value with undefined.
    return { ...state, caller, callerId, destination, chosenNumber, direction, isHandingOver };
  };

/**
 * Counterpart of `toNumber` for queues and the like: there is no controlled start here, so the
 * call is handed over in any case. The payload's `onSuccess` isn't put into the state.
 */
const toAutomatedDestination =
  (direction: CallDirection) =>
  (state: CallForwardState, { payload }: PayloadAction<ForwardToAutomatedDestination>) => ({
    ...state,
    caller: payload.caller,
    destination: payload.destination,
    direction,
    isHandingOver: true,
  });

/**
 * This reducer and the two below write all three progress flags together, so at most one of them
 * is true at a time and a retry starts without the old error.
 */
const forwardRequested = (state: CallForwardState) => ({
  ...state,
  inProgress: true,
  inError: false,
  completed: false,
});
const forwardSucceeded = (state: CallForwardState) => ({
  ...state,
  inProgress: false,
  inError: false,
  completed: true,
});
const forwardFailed = (state: CallForwardState) => ({ ...state, inProgress: false, inError: true, completed: false });

export const callForwardSlice = createSlice({
  name: 'callForward',
  initialState,
  reducers: {
    setTransferType(state, { payload }: PayloadAction<TransferType>) {
      state.transferType = payload;
    },
    forwardInboundCallToThirdParty: toNumber('inbound'),
    forwardInboundCallToThirdPartyRequested: forwardRequested,
    forwardInboundCallToThirdPartySucceeded: forwardSucceeded,
    forwardInboundCallToThirdPartyFailed: forwardFailed,
    forwardOutboundCallToThirdParty: toNumber('outbound'),
    forwardOutboundCallToThirdPartyRequested: forwardRequested,
    forwardOutboundCallToThirdPartySucceeded: forwardSucceeded,
    forwardOutboundCallToThirdPartyFailed: forwardFailed,
    forwardInboundCallToAutomatedDestination: toAutomatedDestination('inbound'),
    forwardInboundCallToAutomatedDestinationRequested: forwardRequested,
    forwardInboundCallToAutomatedDestinationSucceeded: forwardSucceeded,
    forwardInboundCallToAutomatedDestinationFailed: forwardFailed,
    forwardOutboundCallToAutomatedDestination: toAutomatedDestination('outbound'),
    forwardOutboundCallToAutomatedDestinationRequested: forwardRequested,
    forwardOutboundCallToAutomatedDestinationSucceeded: forwardSucceeded,
    forwardOutboundCallToAutomatedDestinationFailed: forwardFailed,
    completeWarmTransferRequested(state) {
      state.isWarmTransferComplete = loading(false);
    },
    completeWarmTransferSucceeded(state) {
      state.isWarmTransferComplete = settled(true);
    },
    completeWarmTransferFailed(state) {
      state.isWarmTransferComplete = failed(false);
    },
    cancelWarmTransferRequested(state) {
      state.isCanceled = loading(false);
    },
    cancelWarmTransferSucceeded(state) {
      state.isCanceled = settled(true);
    },
    cancelWarmTransferFailed(state) {
      state.isCanceled = failed(false);
    },
    setCancelTransferRequested(state) {
      state.cancelTransfer = loading(false);
    },
    setCancelTransferSucceeded(state) {
      state.cancelTransfer = settled(true);
    },
    setCancelTransferFailed(state) {
      state.cancelTransfer = failed(false);
    },
    clearErrorState(state) {
      // Takes back the error alone; caller, destination and transfer type remain.
      state.inError = false;
    },
    clearCallForwardState: () => initialState,
  },
});

export const callForwardActions = callForwardSlice.actions;

export const selectCallForward = (state: RootState) => state.callForward;
/**
 * `isHandingOver` keeps its value after the request has ended, so it means something only together
 * with `inProgress`.
 */
export const selectIsHandingOver = ({ callForward }: RootState) => callForward.inProgress && callForward.isHandingOver;
