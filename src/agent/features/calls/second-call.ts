import type { UnknownAction } from '@reduxjs/toolkit';
import { call, delay, fork, put, race, select, take } from 'typed-redux-saga';
import { isRefusal, sendUntilTaken } from '../../backend';
import { CallMode, SecondCallMode, SignalRConnectionStatus } from '../../model';
import {
  callStateActions as actions,
  selectCallIdUntilEnd,
  selectCallState,
  selectFirstCallMode,
  selectHasSecondCall,
  selectSignalRStatus,
  signalRStatusActions,
  whileOnCall,
} from '../../state';
import { callLog } from './call-log';
import { withSpinner } from './feedback';
import { tellHoldAgain } from './hold';

type Send = () => Promise<unknown>;

interface Dialling {
  /** Succeeds when the party has answered. */
  dial: Send;
  drop: Send;
  cancellations: string[];
  /** Enters the mode in which the call bar shows the party. */
  mode: UnknownAction;
}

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
  yield* put(actions.removeSecondCaller());
  return false;
}

/** Sends until the backend has dropped a party that the agent no longer sees. The call's end drops it too. */
export function* dropUnseenParty(drop: Send, failures = 0) {
  const isDropped = yield* sendUntilTaken(drop, {
    failures,
    // The next party that is dialled takes the line of the former one.
    *isWanted() {
      return !(yield* select(selectHasSecondCall));
    },
    onFailure: (error) => callLog.error('Error in dropUnseenParty', error),
  });
  if (yield* select(selectHasSecondCall)) return;
  // The backend ends the hold with the party, and has perhaps not when it refuses.
  if (!isDropped || (yield* select(selectCallState)).firstCall.isOnHold.value) yield* tellHoldAgain();
}

/** Also after a failure the party is to leave the screen: it is then dropped unseen. */
export function* dropSecondParty(drop: Send) {
  try {
    yield* call(drop);
  } catch (error) {
    yield* fork(dropUnseenParty, drop, 1);
    throw error;
  }
}

/** The backend may hear of the party only after it was told to drop it, and the hubs may tell of that later still. */
function* dropCancelledParty(drop: Send, dialling: Promise<unknown>) {
  try {
    yield* put(actions.setIsDiallingCancelled(true));
    yield* fork(dropUnseenParty, drop);
    const { isRefused } = yield* race({
      isRefused: call(() => dialling.then(() => false, isRefusal)),
      isDialled: take(actions.cancelledPartyDialled),
    });
    if (!isRefused) yield* dropUnseenParty(drop);
    const { status } = yield* select(selectSignalRStatus);
    if (status !== SignalRConnectionStatus.connected) yield* take(signalRStatusActions.clientRegistered);
  } finally {
    yield* put(actions.setIsDiallingCancelled(false));
  }
}

/** Gives false when the agent cancels before the party answers. */
export function* dialSecondParty({ dial, drop, cancellations, mode }: Dialling) {
  yield* put(actions.setIsDiallingCancelled(false));
  const callId = yield* select(selectCallIdUntilEnd);
  const dialling = dial();
  try {
    const { cancelled } = yield* withSpinner(() =>
      race({ answered: call(() => dialling), cancelled: take(cancellations) }),
    );
    if (cancelled) {
      // One that shows is dropped by its own button.
      if (!(yield* select(selectHasSecondCall))) yield* whileOnCall(callId, () => dropCancelledParty(drop, dialling));
      return false;
    }
  } catch (error) {
    if (isRefusal(error)) throw error;
    // Only the answer may be lost, and the party on the line. The hubs tell of that, too.
    if ((yield* select(selectHasSecondCall)) && (yield* select(selectCallState)).secondCall.isAnswered) return true;
    yield* fork(whileOnCall, callId, () => dropUnseenParty(drop, 1));
    throw error;
  }
  // The hubs may never tell of it.
  if (choosingModes.includes(yield* select(selectFirstCallMode)))
    for (const action of [actions.removeSecondCaller(), mode, actions.setSecondCallAnswered()]) yield* put(action);
  return true;
}
