/*
 * Carries a hold from the agent's press to the backend and back into the store, for one call or
 * for two. A press first waits for a pending mute, then is sent, and its outcome settles the shown
 * hold and the recording button. When the answer is lost rather than refused, the hold that is
 * shown is sent again. The mute saga relies on the same steps, because a hold ends the mute.
 */
import type { PayloadAction } from '@reduxjs/toolkit';
import { call, put, select, take } from 'typed-redux-saga';
import { CallControlApi, isRefusal, sendUntilTaken } from '../../backend';
import { pushCallBarState } from '../../host';
import { CallMode, requireSessionId } from '../../model';
import {
  callStateActions as actions,
  type HoldRequest,
  selectCallState,
  selectHasSecondCall,
  selectIsFirstCallRecording,
  selectWasBeingRecorded,
} from '../../state';
import { callLog } from './call-log';
import { currentCall } from './current-call';
import { reportRefusal } from './feedback';

function* switchCalls({ callId: namedId, isOnHold }: Exclude<HoldRequest, boolean>) {
  callLog.info('Handling dual call hold');
  const { callId, direction } = yield* currentCall();
  const { firstCall, secondCall } = yield* select(selectCallState);
  const firstLeg = direction === 'inbound' ? callId : firstCall.audioPathId;
  // Holding the current call and resuming the other one come to the same: true === true and false
  // === false both give true. The target is then the second call; otherwise it is the first leg.
  const holdsFirst = (namedId === callId) === isOnHold;
  const target = (holdsFirst ? secondCall.callId : firstLeg) ?? '';
  const plainType = direction === 'inbound' ? 'INBOUND' : 'OUTBOUND';
  const callType = firstCall.mode === CallMode.ConferenceDialling ? 'CONFERENCE' : plainType;
  yield* call(() => CallControlApi.toggleDualCallHold(requireSessionId(), callType, callId, target));
}

function* showRecordingAsPaused() {
  callLog.info('Pause recording after putting call on hold');
  // A call that is held twice in a row no longer shows that it is recorded.
  const isRecorded = (yield* select(selectIsFirstCallRecording)) || (yield* select(selectWasBeingRecorded));
  // Stores true or false but not undefined, which tells showRecordingAsResumed that there is
  // nothing to restore.
  yield* put(actions.setIsRecordingLastState(!!isRecorded));
  yield* put(actions.toggleRecordButton(false));
}

/** For every way in which a hold ends. */
export function* showRecordingAsResumed() {
  const wasBeingRecorded = yield* select(selectWasBeingRecorded);
  if (wasBeingRecorded === undefined) return;
  yield* put(actions.toggleRecordButton(wasBeingRecorded));
  yield* put(actions.setIsRecordingLastState(undefined));
  callLog.info('Resume recording after resuming call');
}

/** Every hold ends the mute, so the backend must hear of both in the order in which they were pressed. */
function* untilMuteIsAnswered() {
  while ((yield* select(selectCallState)).firstCall.isMuted.isLoading) yield* take('*');
}

/** A further hold waits for the mute, not the mute for it. */
export function* untilHoldIsAnswered() {
  // A new press ends this wait although a hold is still loading. That press waits for the mute in
  // toggleHoldRequested, so if the mute went on waiting for it, neither would ever be sent.
  while ((yield* select(selectCallState)).firstCall.isOnHold.isLoading)
    if (actions.toggleHoldRequested.match(yield* take('*'))) return;
}

const sendHold = (callId: string, isOnHold: boolean) =>
  call(CallControlApi.toggleHold, requireSessionId(), callId, isOnHold);

export function* sendShownHold() {
  const { callId } = yield* currentCall();
  const { firstCall, secondCall } = yield* select(selectCallState);
  // With two calls the state is taken from the second. If that one is held, isOnHold is false for
  // the current call, and switchCalls targets the first leg.
  if (yield* select(selectHasSecondCall)) yield* switchCalls({ callId, isOnHold: !secondCall.isOnHold.value });
  else yield* sendHold(callId, firstCall.isOnHold.value);
}

/** That also ends the mute, so one that the agent wants is asked for anew. */
export function* tellHoldAgain() {
  // The wait and the reading of the state are both part of what is repeated, so an attempt sends
  // the hold that is shown by then.
  const send = function* () {
    yield* untilMuteIsAnswered();
    yield* sendShownHold();
  };
  if (!(yield* sendUntilTaken(send))) return;
  const { isMuted } = (yield* select(selectCallState)).firstCall;
  yield* put(actions.toggleHoldSucceeded());
  if (isMuted.value && !isMuted.isLoading) yield* put(actions.toggleMuteRequested(true));
}

export function* toggleHoldRequested({ payload }: PayloadAction<HoldRequest>) {
  const isFlag = typeof payload === 'boolean';
  const request = isFlag ? { callId: (yield* currentCall()).callId, isOnHold: payload } : payload;
  // A bare flag means the current call and goes the single-call way even when there is a second
  // call.
  const isDual = !isFlag && (yield* select(selectHasSecondCall));
  try {
    yield* call(pushCallBarState);
    yield* untilMuteIsAnswered();
    yield* isDual ? switchCalls(request) : sendHold(request.callId, request.isOnHold);
    yield* put(actions.toggleHoldSucceeded());
    // Goes by the state after the success and not by the request, which may name the second call.
    // Switching between two calls can resume the recording but does not pause it.
    if (!(yield* select(selectCallState)).firstCall.isOnHold.value) yield* showRecordingAsResumed();
    else if (!isDual) yield* showRecordingAsPaused();
    if (!isDual) callLog.info(`Hold state changed to: ${request.isOnHold}`);
  } catch (error) {
    callLog.error('Error in toggleHoldRequested', error);
    yield* put(actions.toggleHoldFailed());
    yield* reportRefusal(error);
    // After a refusal the backend has answered, and nothing is left to clear up. Otherwise it may
    // have carried out the hold, so it is told what the screen shows after toggleHoldFailed.
    if (!isRefusal(error)) yield* tellHoldAgain();
  }
  yield* call(pushCallBarState);
}
