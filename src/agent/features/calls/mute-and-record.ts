import type { PayloadAction } from '@reduxjs/toolkit';
import { call, put, select } from 'typed-redux-saga';
import { CallControlApi, ErrorResponse, isRefusal, mayBeRepeated, sendUntilTaken } from '../../backend';
import { requireSessionId } from '../../model';
import { callStateActions as actions, selectCallState } from '../../state';
import { callLog } from './call-log';
import { currentCall } from './current-call';
import { reportRefusal } from './feedback';
import { sendShownHold, tellHoldAgain, untilHoldIsAnswered } from './hold';

export function* toggleMuteRequested({ payload: isMuted }: PayloadAction<boolean>) {
  const { callId } = yield* currentCall();
  yield* untilHoldIsAnswered();
  // The hold has ended the mute already.
  if (!(yield* select(selectCallState)).firstCall.isMuted.isLoading) return;
  const sentAt = performance.now();
  try {
    callLog.info(`Changing the mute state from ${!isMuted} to ${isMuted}`);
    yield* call(CallControlApi.toggleMute, requireSessionId(), callId);
    if (mayBeRepeated(sentAt)) {
      // It ends the mute for certain. A hold that is pressed meanwhile waits for the mute, and so can't be overtaken.
      yield* sendUntilTaken(sendShownHold);
      if (isMuted) throw new ErrorResponse('The call may have been muted and unmuted again', 409);
    }
    yield* put(actions.toggleMuteSucceeded());
    callLog.info(`The call is ${isMuted ? 'muted' : 'unmuted'}`);
  } catch (error) {
    callLog.error('Error in toggleMuteRequested', error);
    yield* put(actions.toggleMuteFailed());
    yield* reportRefusal(error);
    // A toggle can't be told again, but every hold, also of a call that is not held, ends the mute.
    if (!isRefusal(error)) yield* tellHoldAgain();
  }
}

export function* toggleRecordRequested({ payload: isRecording }: PayloadAction<boolean>) {
  const { callId, direction } = yield* currentCall();
  try {
    callLog.info(`Changing the recording state from ${!isRecording} to ${isRecording}`);
    yield* call(CallControlApi.toggleRecord, requireSessionId(), callId, direction, isRecording);
    yield* put(actions.setToggleRecordingSucceeded());
  } catch (error) {
    callLog.error('Error in toggleRecordRequested', error);
    yield* put(actions.setToggleRecordingFailed());
    yield* reportRefusal(error);
    // Only the answer may be lost. Then the backend is told again what the agent sees.
    const undo = () => CallControlApi.toggleRecord(requireSessionId(), callId, direction, !isRecording);
    if (!isRefusal(error)) yield* sendUntilTaken(undo);
  }
}
