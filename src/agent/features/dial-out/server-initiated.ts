/*
 * Handles calls that the server starts for the agent. It fetches the details of a call, stores
 * them and opens the page they name. Then it shows the offer or, if the call was picked up
 * meanwhile, leads back to the call.
 */
import type { PayloadAction } from '@reduxjs/toolkit';
import { call, fork, put, select } from 'typed-redux-saga';
import { DialoutApi } from '../../backend';
import { IncomingInteractionKind, navigateTo, notifyIncomingCall, openScreenPop, pushCallBarData } from '../../host';
import { AgentRoute, requireSessionId, ServerInitiatedCallType } from '../../model';
import {
  outboundActions as actions,
  agentStatusActions,
  aiClassificationAgentNotesActions,
  busyDiallingOutPayload,
  callStateActions,
  type ServerInitiatedCallers,
  selectFirstCallMode,
} from '../../state';
import { callLog, routeBackToCall } from '../calls';

/**
 * A type without an entry, such as `Click2Dial`, gives no notice; `showOffer` sets the busy status
 * for that one instead.
 */
const noticeKinds: Partial<Record<ServerInitiatedCallType, IncomingInteractionKind>> = {
  ScheduledOutboundCall: IncomingInteractionKind.ScheduledDialoutCall,
  CallbackCall: IncomingInteractionKind.CallbackCall,
};

function* showOffer(type: ServerInitiatedCallType | undefined) {
  const noticeKind = type && noticeKinds[type];
  // Forked, so that navigation doesn't wait for the notice to end.
  if (noticeKind) yield* fork(notifyIncomingCall, noticeKind);
  if (type === ServerInitiatedCallType.Click2Dial)
    yield* put(agentStatusActions.setAgentStatus(busyDiallingOutPayload()));
  yield* call(navigateTo, AgentRoute.CallDetails);
  yield* call(pushCallBarData);
}

/**
 * Runs for each announced server-initiated call, so that neither the requested id nor the notes of
 * the one before carry over.
 */
export function* forgetFormerCall() {
  yield* put(callStateActions.setRequestedCallId(undefined));
  yield* put(aiClassificationAgentNotesActions.reset());
}

export function* getServerInitiatedDialoutInfo({ payload }: PayloadAction<ServerInitiatedCallers>) {
  const { callId = '' } = payload.destination;
  try {
    const sessionId = requireSessionId();
    yield* put(actions.setServerInitiatedDialoutInfoRequested());
    const info = yield* call(DialoutApi.getServerInitiatedDialoutInfo, sessionId, callId);

    // The call may have been picked up before its details came.
    const modeSincePickUp = yield* select(selectFirstCallMode);
    // The mode was read before these two actions and is put back after them. A call that is
    // `Active` by now thus stays so, whatever mode its type would bring.
    yield* put(actions.setServerInitiatedDialoutInfoSucceeded(info));
    yield* put(callStateActions.setIncomingServerInitiatedOutboundCallType(info?.type));
    if (modeSincePickUp) yield* put(callStateActions.setFirstCallMode(modeSincePickUp));

    if (info?.screenPopUrl) openScreenPop(info.screenPopUrl, 'Call Management');
    yield* modeSincePickUp ? routeBackToCall() : showOffer(info?.type);
  } catch (error) {
    callLog.error('Error in getServerInitiatedDialoutInfo', error);
    yield* put(actions.setServerInitiatedDialoutInfoFailed());
  }
}
