/*
 * Clears what a call leaves in the store once the agent's status changes. cleanUpAfterStatusChange
 * runs removeFinishedCall first, then resets destinations and dialling out, depending on the new
 * and the previous status.
 */
import type { PayloadAction } from '@reduxjs/toolkit';
import { call, put, select } from 'typed-redux-saga';
import { AgentStatus, appLogger, CallMode } from '../../model';
import {
  type AgentStatusPayload,
  callDestinationsActions,
  callStateActions,
  callSummaryActions,
  outboundActions,
  selectFirstCaller,
  selectFirstCallMode,
  selectIsUnansweredCall,
  selectPreviousStatusName,
} from '../../state';

export function* removeFinishedCall({ payload }: PayloadAction<AgentStatusPayload>) {
  const { status } = payload.statusAvailability.current;
  const mode = yield* select(selectFirstCallMode);
  // An ended call with the new status BusyOnBreak is left behind and goes; with BusyWrappingUp it
  // stays, because the agent is still working on it.
  const isLeftBehind = (mode === CallMode.Ringing || mode === CallMode.Ended) && status !== AgentStatus.BusyWrappingUp;
  // Available clears the call whatever its mode is; any other status needs a call that is left
  // behind.
  if (status !== AgentStatus.Available && !isLeftBehind) return;
  // It may be picked up before the backend hears of the status.
  if (yield* select(selectIsUnansweredCall))
    yield* put(callStateActions.setAwaitedCaller(yield* select(selectFirstCaller)));
  // Has to follow the lines above, which read the first caller while it is still in the store.
  yield* put(callStateActions.removeCaller());
  yield* put(callStateActions.removeServerInitiatedCallers());
  yield* put(callSummaryActions.clearCallSummary());
}

export function* cleanUpAfterStatusChange(change: PayloadAction<AgentStatusPayload>) {
  const { status } = change.payload.statusAvailability.current;
  // Tells below whether wrap-up has just ended, which is when the state of dialling out is
  // dropped.
  const previous = yield* select(selectPreviousStatusName);
  yield* call(removeFinishedCall, change);
  if (status === AgentStatus.Available) {
    appLogger.info({ logContext: 'Destinations', message: 'Clearing destinations' });
    yield* put(callDestinationsActions.clearSelectedDestinationsState());
  }
  if (previous === AgentStatus.BusyWrappingUp) yield* put(outboundActions.clearDiallingOutState());
  // Runs on each change, whereas the selected destinations above are cleared just for Available.
  yield* put(callDestinationsActions.clearDestinationsState());
  if (status === AgentStatus.NotSet) yield* put(callStateActions.setRequestedCallId(undefined));
}
