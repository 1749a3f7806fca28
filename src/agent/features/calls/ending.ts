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
  selectCallIdUntilEnd,
  selectCallState,
  selectCurrentStatusName,
  selectFirstCallId,
  selectHasAgentEndedCall,
  selectHasLiveCall,
  selectIsUnansweredCall,
  whileOnCall,
} from '../../state';
import { callLog } from './call-log';
import { reportRefusal } from './feedback';
import { forgettingUnansweredCall } from './outcomes';
import { goToMonitoring } from './routing';

const endingMs = 3000;
const patienceMs = 5000;

/** Tells whether it is still the agent's call then. */
function* isStillHereAfter(ms: number, callId: string) {
  yield* whileOnCall(callId, () => delay(ms));
  return (yield* select(selectCallIdUntilEnd)) === callId;
}

/** It has nothing to show as ended, or to classify. */
function* leaveUnansweredCall() {
  for (const action of forgettingUnansweredCall) yield* put(action);
  const isDialling = (yield* select(selectCurrentStatusName)) === AgentStatus.BusyDialingOut;
  // Otherwise the status stays: to the backend the agent is still available.
  if (isDialling) yield* put(outboundActions.cancelDiallingOutRequested());
  else yield* call(goToMonitoring);
}

/** The mode stays: the backend's "endOfCall" starts the ending, unless that never comes. */
export function* endCall({ payload: callId }: PayloadAction<string>) {
  const wasUnanswered = yield* select(selectIsUnansweredCall);
  try {
    yield* call(CallControlApi.end, requireSessionId(), callId);
    yield* put(actions.endCallSucceeded());
    // A call that was declined may be offered again meanwhile, or picked up after all.
    if (!(yield* isStillHereAfter(patienceMs, callId)) || !(yield* select(selectHasAgentEndedCall))) return;
    if (wasUnanswered && !(yield* select(selectIsUnansweredCall))) return;
  } catch (error) {
    callLog.error('Error in endCall', error);
    if (!refusalMentions(error, 'CallerHungUpOrInvalidCallId')) {
      yield* put(actions.endCallFailed());
      yield* reportRefusal(error);
      return;
    }
    callLog.info('Force closing the call, since agent already dropped the current call');
  }
  yield* put(actions.setCallEnding(callId));
  if ((yield* select(selectFirstCallId)) !== callId || !(yield* select(selectIsUnansweredCall))) return;
  yield* put(actions.setEndedCallId(callId));
  yield* leaveUnansweredCall();
}

/** That it was picked up may be on its way, and leads to the wrap-up. Or it is offered again at once. */
function* leaveUnlessPickedUp(callId: string) {
  if (!(yield* isStillHereAfter(endingMs, callId)) || !(yield* select(selectIsUnansweredCall))) return;
  const { endedCallId, firstCall } = yield* select(selectCallState);
  const isEnded = endedCallId === callId;
  if (!isEnded && firstCall.onPhone !== 'over') return;
  yield* leaveUnansweredCall();
  // Another phone of the agent may ring on.
  if (!isEnded) yield* put(actions.setAwaitedCaller(firstCall.caller));
}

export function* callEnding({ payload: callId }: PayloadAction<string>) {
  if (yield* select(selectIsUnansweredCall)) return yield* leaveUnlessPickedUp(callId);
  const currentId = yield* select(selectFirstCallId);
  if ((yield* select(selectCurrentStatusName)) !== AgentStatus.BusyOnCall || !currentId) return;
  if (!equalsIgnoreCase(currentId, callId)) {
    callLog.error(`Tried to end a call using the wrong callId. currentCallId ${currentId}, call Id to end ${callId}`);
    return;
  }
  if (!(yield* select(selectHasLiveCall))) return;
  // The backend may tell of the end only when the agent has gone on.
  yield* put(actions.setEndedCallId(currentId));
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
