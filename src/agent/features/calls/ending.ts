import type { PayloadAction } from '@reduxjs/toolkit';
import { call, delay, put, select } from 'typed-redux-saga';
import { CallControlApi, refusalMentions } from '../../backend';
import { AgentStatus, AgentStatusPresets, CallMode, equalsIgnoreCase, requireSessionId } from '../../model';
import {
  callStateActions as actions,
  agentStatusActions,
  callerIdActions,
  makeAgentStatusPayload,
  outboundActions,
  selectCallState,
  selectCurrentStatusName,
  selectFirstCallId,
  selectHasLiveCall,
} from '../../state';
import { callLog } from './call-log';
import { reportRefusal } from './feedback';
import { forgettingUnansweredCall } from './outcomes';

const endingMs = 3000;

/** The mode stays: the backend's "endOfCall" starts the ending. */
export function* endCall({ payload: callId }: PayloadAction<string>) {
  try {
    yield* call(CallControlApi.end, requireSessionId(), callId);
    yield* put(actions.endCallSucceeded());
  } catch (error) {
    callLog.error('Error in endCall', error);
    if (!refusalMentions(error, 'CallerHungUpOrInvalidCallId')) {
      yield* put(actions.endCallFailed());
      yield* reportRefusal(error);
      return;
    }
    callLog.info('Force closing the call, since agent already dropped the current call');
    const { caller, mode } = (yield* select(selectCallState)).firstCall;
    yield* put(actions.setCallEnding(callId));
    // Only an answered call has an ending, and nothing else would lead out of dialling.
    if (mode !== CallMode.Dialing || caller.callId !== callId) return;
    for (const action of forgettingUnansweredCall) yield* put(action);
    yield* put(outboundActions.cancelDiallingOutRequested());
  }
}

export function* callEnding({ payload: callId }: PayloadAction<string>) {
  const currentId = yield* select(selectFirstCallId);
  if ((yield* select(selectCurrentStatusName)) !== AgentStatus.BusyOnCall || !currentId) return;
  if (!equalsIgnoreCase(currentId, callId)) {
    callLog.error(`Tried to end a call using the wrong callId. currentCallId ${currentId}, call Id to end ${callId}`);
    return;
  }
  if (!(yield* select(selectHasLiveCall))) return;
  yield* put(actions.setFirstCallMode(CallMode.Ending));
  yield* delay(endingMs);
  yield* put(actions.cleanUpCall());
}

export function* startWrapUp() {
  yield* put(actions.setEndCall());
  yield* put(agentStatusActions.setAgentStatus(makeAgentStatusPayload(AgentStatusPresets.BUSY_WRAP_UP, true)));
  yield* put(callerIdActions.resetDefaultCallerIdToDefault());
  yield* put(actions.setRequestedCallId(undefined));
  yield* put(actions.setIsRecordingLastState(undefined));
}
