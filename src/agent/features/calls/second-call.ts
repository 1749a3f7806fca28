import { delay, put, select } from 'typed-redux-saga';
import { CallMode, SecondCallMode } from '../../model';
import { callStateActions, selectCallState } from '../../state';
import { isStillLive } from './current-call';

const secondCallEndingMs = 3000;

const choosingModes: (CallMode | undefined)[] = [
  CallMode.TransferSelecting,
  CallMode.StartingConference,
  CallMode.ConferenceSelecting,
];

/** Shows a dropped second call for a moment. Tells whether the agent is then to be put back on the first. */
export function* waitOutDroppedCall(callId: string | undefined) {
  yield* delay(secondCallEndingMs);
  const { firstCall, secondCall } = yield* select(selectCallState);
  if (!(yield* isStillLive(callId)) || secondCall.mode !== SecondCallMode.SecondCallCancelled) return false;
  if (!choosingModes.includes(firstCall.mode)) return true;
  yield* put(callStateActions.removeSecondCaller());
  return false;
}
