import { delay, put, select, take } from 'typed-redux-saga';
import { sendUntilTaken } from '../../backend';
import { CallMode, SecondCallMode } from '../../model';
import { callStateActions, selectCallState, selectHasSecondCall, signalRStatusActions } from '../../state';
import { callLog } from './call-log';
import { tellHoldAgain } from './hold';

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
  const isReleased = yield* sendUntilTaken(release, {
    // The next party that is dialled takes the line of the former one.
    *isWanted() {
      return !(yield* select(selectHasSecondCall));
    },
    onFailure: (error) => callLog.error('Error in releaseUnseenParty', error),
  });
  // The backend has put the agent back on the call.
  if (isReleased && (yield* select(selectCallState)).firstCall.isOnHold.value) yield* tellHoldAgain();
}

/** For a party that the agent has cancelled before the backend dialled it: only then can it be dropped. */
export function* releaseOnceDialled(release: () => Promise<unknown>) {
  for (;;) {
    // A cut may have swallowed the news, or come before it.
    yield* take([callStateActions.cancelledPartyDialled, signalRStatusActions.clientRegistered]);
    yield* releaseUnseenParty(release);
  }
}
