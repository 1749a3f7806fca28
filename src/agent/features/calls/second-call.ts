import { call, delay, put, select } from 'typed-redux-saga';
import { isRefusal } from '../../backend';
import { CallMode, SecondCallMode } from '../../model';
import { callStateActions, retryPauseMs, selectCallState, selectHasSecondCall } from '../../state';
import { callLog } from './call-log';

const secondCallEndingMs = 3000;

const choosingModes: (CallMode | undefined)[] = [
  CallMode.TransferSelecting,
  CallMode.StartingConference,
  CallMode.ConferenceSelecting,
];

/** Shows a dropped second call for a moment. Tells whether the agent is then to be put back on the first. */
export function* waitOutDroppedCall() {
  yield* delay(secondCallEndingMs);
  const { firstCall, secondCall } = yield* select(selectCallState);
  if (secondCall.mode !== SecondCallMode.SecondCallCancelled) return false;
  if (!choosingModes.includes(firstCall.mode)) return true;
  yield* put(callStateActions.removeSecondCaller());
  return false;
}

/** Sends until the backend has dropped a party that the agent no longer sees. The call's end drops it too. */
export function* releaseUnseenParty(release: () => Promise<unknown>) {
  // The next party that is dialled takes the line of the former one.
  for (let attempt = 1; !(yield* select(selectHasSecondCall)); attempt++) {
    try {
      return yield* call(release);
    } catch (error) {
      callLog.error('Error in releaseUnseenParty', error);
      if (isRefusal(error)) return;
    }
    yield* delay(retryPauseMs(attempt));
  }
}
