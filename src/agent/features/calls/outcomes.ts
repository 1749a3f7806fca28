/*
 * Settles how an offered or dialled call turned out, and marks a running call as ended. The hub
 * handlers acknowledge first and then hand over to settleOffer or settleDialout, which need just
 * the store. Success leads to pickUp, which puts the agent on the call. A reported miss makes the
 * agent not ready, forgets the caller and opens the dashboard. State that is needed after such a
 * clean-up has to be read before it.
 */
import type { UnknownAction } from '@reduxjs/toolkit';
import type { CallOutcome } from '#shared/contact-center/call-events';
import type { HubContext } from '../../backend';
import { hostInteropBridge } from '../../host';
import { AgentRoute, AgentStatus, appLogger, type CallDirection, type Caller } from '../../model';
import {
  type AppStore,
  callStateActions as actions,
  agentStatusActions,
  busyOnCallPayload,
  errorActions,
  notReadyPayload,
  outboundActions,
  selectCallState,
  selectCurrentStatusName,
  selectFirstCaller,
  selectFirstCallId,
  selectHasAgentEndedCall,
  selectIsUnansweredCall,
  selectKessaInterop,
} from '../../state';
import { callLog } from './call-log';

const describe = ({ callId, name, number }: Caller) => `with id ${callId} from ${name} - ${number}`;

function acknowledge({ done }: HubContext, failureText: string): void {
  // Not awaited, so the screen doesn't wait for the backend, and a rejected acknowledgement is
  // only logged.
  done({ ErrorCode: 'Success', Message: '' }).catch((error) => {
    appLogger.error({ logContext: 'SignalR', message: `${failureText}, error: ${error}` });
  });
}

/** The news names no call. It is about the one that waits for it, and not about one that the agent has ended. */
function pickUp({ dispatch, getState }: AppStore, direction: CallDirection): void {
  // An unanswered call goes on unless the agent has ended it, and so does an awaited one that has
  // no id yet. In other cases nothing is dispatched, so a late success can't disturb a call that
  // is already answered.
  const { firstCall, endedCallId, awaitedCaller } = selectCallState(getState());
  const { callId } = firstCall.caller;
  const isUnanswered = selectIsUnansweredCall(getState());
  if (isUnanswered && callId === endedCallId) {
    callLog.info(`endCallTransfer event ignored as there is no active call. End call with id ${callId}.`);
    dispatch(actions.cleanUpCall());
  } else if (isUnanswered || (!callId && awaitedCaller)) {
    dispatch(actions.setOnCall(direction));
    dispatch(agentStatusActions.setAgentStatus(busyOnCallPayload()));
    callLog.info(`Answered call ${describe(selectFirstCaller(getState()))}`);
  }
}

/** Also what would mark the next call as recorded, or as a callback. */
export const forgettingUnansweredCall: UnknownAction[] = [
  actions.removeCaller(),
  actions.setAwaitedCaller(undefined),
  actions.removeServerInitiatedCallers(),
  actions.toggleRecordButton(false),
  outboundActions.clearDiallingOutState(),
];

function forgetUnansweredCall({ dispatch }: AppStore): void {
  for (const action of forgettingUnansweredCall) dispatch(action);
}

function reportMissedCall(store: AppStore, errorText: string | undefined) {
  // Read before the caller is forgotten. A call that the agent has ended leads to the same
  // clean-up but shows no error.
  const isOwnDoing = selectHasAgentEndedCall(store.getState());
  store.dispatch(agentStatusActions.setAgentStatus(notReadyPayload()));
  forgetUnansweredCall(store);
  if (!isOwnDoing) store.dispatch(errorActions.showError({ message: errorText }));
}

const showDashboard = (store: AppStore) => selectKessaInterop(store.getState()).navigate(AgentRoute.Statistics);

export function endCallTransfer(context: HubContext, outcome: CallOutcome) {
  callLog.info('[endCallTransfer]', outcome);
  acknowledge(context, "Can't acknowledge end call transfer");
  return settleOffer(context.store, outcome);
}

export async function settleOffer(store: AppStore, outcome: CallOutcome) {
  // This is the flag that hostReportsCall polls in mirrow mode, so a missed call counts as
  // reported just like an answered one.
  store.dispatch(actions.setCallIncomingInMirrow(true));

  // A call without a stored direction is taken as inbound. The caller is kept here because the log
  // needs it.
  const { caller, direction = 'inbound' } = selectCallState(store.getState()).firstCall;
  if (outcome.Success) return pickUp(store, direction);
  // A change of status has removed the ringing caller; that status stands.
  if (!caller.callId) return forgetUnansweredCall(store);

  callLog.info(`Missed call ${describe(caller)}`);
  reportMissedCall(store, outcome.ErrorText);
  hostInteropBridge.showCca();
  await showDashboard(store);
}

export const endOfDialout = (logText: string) => (context: HubContext, outcome: CallOutcome) => {
  callLog.info(logText + (outcome.Success ? 'picked up' : 'missed'), outcome);
  acknowledge(context, "Can't acknowledge end dialout");
  return settleDialout(context.store, outcome);
};

/**
 * A miss ends in one of three ways, tried in this order: if there is no call id and the status is
 * no longer BusyDialingOut, the call is only forgotten; 'OperationAborted' also cancels the
 * dialling but shows no error; any other miss is reported and leads to the dashboard. The status
 * must come first, or an abort that arrives late would ask for a cancellation after the agent has
 * moved on.
 */
export async function settleDialout(store: AppStore, outcome: CallOutcome) {
  store.dispatch(actions.setCallIncomingInMirrow(true));
  const { getState } = store;

  if (outcome.Success) {
    pickUp(store, 'outbound');
  } else if (!selectFirstCallId(getState()) && selectCurrentStatusName(getState()) !== AgentStatus.BusyDialingOut) {
    // It was ended here, and the agent has gone on to something else.
    forgetUnansweredCall(store);
  } else if (outcome.ErrorText === 'OperationAborted') {
    forgetUnansweredCall(store);
    store.dispatch(outboundActions.cancelDiallingOutRequested());
  } else {
    reportMissedCall(store, outcome.ErrorText);
    store.dispatch(agentStatusActions.setActiveTab(AgentRoute.Statistics));
    await showDashboard(store);
  }
}

export function endOfCall(context: HubContext, event: { CallId: string }): void {
  const { dispatch, getState } = context.store;
  const { firstCall, endedCallId } = selectCallState(getState());
  const { caller } = firstCall;
  const { callId } = caller;
  // With call 'A' on the screen, the end of 'B' leaves 'A' alone. It is logged, and acknowledged
  // only if 'B' is the call last noted as ended.
  if (!callId || callId !== event.CallId) {
    const why = `ignored as it is not the same as received call id ${event.CallId}`;
    callLog.info(`[endOfCall] End call with id ${callId} ${why}`, event);
    // The backend waits for the answer, also when the call has already left the screen.
    if (endedCallId && endedCallId === event.CallId) acknowledge(context, "[endOfCall] Can't acknowledge end of call");
    return;
  }
  callLog.info(`[endOfCall] End call ${describe(caller)}`, event);
  acknowledge(context, "[endOfCall] Can't acknowledge end of call");
  dispatch(actions.setCallEnding(callId));
  // Outlives the call on the screen, so that a repeated end of it is still acknowledged above, and
  // forgetFormerEnd notices when the call comes back.
  dispatch(actions.setEndedCallId(callId));
}
