import type { PayloadAction } from '@reduxjs/toolkit';
import { call, put, select } from 'typed-redux-saga';
import { CallControlApi } from '../../backend';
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
import { reportRefusal, tellAgain } from './feedback';

function* switchCalls({ callId: namedId, isOnHold }: Exclude<HoldRequest, boolean>) {
  callLog.info('Handling dual call hold');
  const { callId, direction } = yield* currentCall();
  const { firstCall, secondCall } = yield* select(selectCallState);
  const firstLeg = direction === 'inbound' ? callId : firstCall.audioPathId;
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

export const sendHold = (callId: string, isOnHold: boolean) =>
  CallControlApi.toggleHold(requireSessionId(), callId, isOnHold);

export function* toggleHoldRequested({ payload }: PayloadAction<HoldRequest>) {
  const isFlag = typeof payload === 'boolean';
  const request = isFlag ? { callId: (yield* currentCall()).callId, isOnHold: payload } : payload;
  const isDual = !isFlag && (yield* select(selectHasSecondCall));
  const send = (isOnHold: boolean) =>
    isDual ? switchCalls({ ...request, isOnHold }) : sendHold(request.callId, isOnHold);
  try {
    yield* call(pushCallBarState);
    yield* call(send, request.isOnHold);
    yield* put(actions.toggleHoldSucceeded());
    if (!isDual) {
      yield* request.isOnHold ? showRecordingAsPaused() : showRecordingAsResumed();
      callLog.info(`Hold state changed to: ${request.isOnHold}`);
    }
  } catch (error) {
    callLog.error('Error in toggleHoldRequested', error);
    yield* put(actions.toggleHoldFailed());
    yield* reportRefusal(error);
    if (yield* tellAgain(error, () => send(!request.isOnHold))) yield* put(actions.toggleHoldSucceeded());
  }
  yield* call(pushCallBarState);
}
