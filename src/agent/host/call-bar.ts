/*
 * Keeps the host's call bar in step with the store by selecting the combined state and handing it
 * to the bridge. While an incoming call rings, a loop pushes the state and the pair of call ids;
 * besides that, certain call actions each trigger one push.
 */
import { call, delay, select } from 'typed-redux-saga';
import { appLogger } from '../model';
import { callStateActions, every, selectFirstCallId, selectIsIncomingCall, selectRequestedCallId } from '../state';
import { hostInteropBridge } from './bridge';
import { selectCallBarState } from './call-bar-state';

const ringingPushMs = 1000;

export function* pushCallBarState() {
  hostInteropBridge.updateCallBarState(yield* select(selectCallBarState));
}

export function* linkRequestedCallId() {
  const requestedCallId = yield* select(selectRequestedCallId);
  // Either id may still be missing. The ringing loop tries again in each round, so an id that
  // arrives late is still sent.
  const callId = yield* select(selectFirstCallId);
  if (requestedCallId && callId) hostInteropBridge.sendCallIdToDesktop(requestedCallId, callId);
}

/** While a call rings. Afterwards the status timer's ticks keep the bar current. */
export function* pushCallBarData() {
  // The `try` surrounds the whole loop, so an error ends the pushing after it has been logged.
  try {
    // Read anew in each round, after the delay, so the loop can outlast the ringing by up to
    // `ringingPushMs`.
    while (yield* select(selectIsIncomingCall)) {
      yield* call(pushCallBarState);
      yield* call(linkRequestedCallId);
      yield* delay(ringingPushMs);
    }
  } catch (error) {
    appLogger.error({ logContext: 'Call Management', message: 'Error in pushCallBarData', contents: error });
  }
}

function* sendIsRecording() {
  try {
    yield* call(pushCallBarState);
  } catch (error) {
    appLogger.error({ logContext: 'Call Management', message: 'Error in sendIsRecording', contents: error });
  }
}

const { backToCall, backToConference, setTransferMode, setWarmTransferMode, setToggleRecordingSucceeded } =
  callStateActions;

export const callBarWatchers = [
  every([backToCall, backToConference, setTransferMode, setWarmTransferMode], pushCallBarState),
  every(setToggleRecordingSucceeded, sendIsRecording),
];
