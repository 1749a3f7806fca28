/*
 * Completes, cancels and aborts a consultation, in which the agent speaks to a second party before
 * handing the caller over. Number and parties come from the stored forward, so that state has to
 * last as long as the consultation. Completing dispatches a forward again with another transfer
 * type. Cancelling leads to cancelWarmTransfer, which sends the abort first and then, if the same
 * consultation is still there, ends the second call in the store.
 */
import { call, put, select } from 'typed-redux-saga';
import { ForwardApi } from '../../backend';
import { pushCallBarState } from '../../host';
import { CallMode, logUnder, requireSessionId } from '../../model';
import {
  callForwardActions as actions,
  callStateActions,
  type RootState,
  selectCallForward,
  selectCallState,
  selectFirstCallDirection,
  selectFirstCaller,
  selectFirstCallMode,
  selectIsHandingOver,
  selectSecondCallId,
  selectTransferConferenceCallerId,
  selectTransferStatusMode,
} from '../../state';
import { callLog, currentCall, dropSecondParty, waitOutDroppedCall } from '../calls';
import { transferLog } from './transfer-log';

const conferenceLog = logUnder('Call Conference');

/**
 * The chosen number wins; if it is empty, the destination's first landline is used. Without either
 * it throws, which completeWarmTransfer and cancelWarmTransfer turn into their failed actions.
 */
function selectConsultation(state: RootState) {
  const { destination, chosenNumber } = selectCallForward(state);
  const number = chosenNumber || destination?.numbers?.find(({ type }) => type === 'landline')?.value;
  if (!number) throw new Error('No phone number found for forward contact');
  return { caller: selectFirstCaller(state), callerId: selectTransferConferenceCallerId(state), destination, number };
}

/** Succeeds by handing over to the forward's own worker, which reports the backend's answer. */
export function* completeWarmTransfer() {
  try {
    transferLog.info('Completing warm transfer');
    const { number: chosenNumber, ...parties } = yield* select(selectConsultation);
    const isOutbound = (yield* select(selectFirstCallDirection)) === 'outbound';
    const forward = isOutbound ? actions.forwardOutboundCallToThirdParty : actions.forwardInboundCallToThirdParty;
    yield* put(forward({ ...parties, chosenNumber, transferType: 'CONTROLLED_COMPLETE' }));
    yield* call(pushCallBarState);
    yield* put(actions.completeWarmTransferSucceeded());
    transferLog.info('Completed warm transfer');
  } catch (error) {
    transferLog.error('Error in completeWarmTransfer', error);
    yield* put(actions.completeWarmTransferFailed());
  }
}

/**
 * The mode of the first call decides. While the agent chooses, the call simply goes on; while the
 * second party is dialled, the abort is left to cancelWarmTransfer. In another mode only the
 * success is reported, so a repeated or late Cancel leaves the call alone. During a hand-over
 * nothing is dispatched at all.
 */
export function* cancelTransfer() {
  if (yield* select(selectIsHandingOver)) return;
  const mode = yield* select(selectFirstCallMode);
  if (mode === CallMode.TransferSelecting) {
    if ((yield* select(selectCallForward)).inProgress) yield* put(actions.clearCallForwardState());
    yield* put(callStateActions.backToCall());
  }
  if (mode === CallMode.TransferDialling) yield* put(actions.cancelWarmTransferRequested());
  yield* put(actions.setCancelTransferSucceeded());
}

/**
 * Reads the state now and returns the sender, so that the request can still go out, or be
 * repeated, with the same values after clearCallForwardState has run.
 */
export function* abortRequest() {
  const sessionId = requireSessionId();
  const { caller, callerId, number: destinationNumber } = yield* select(selectConsultation);
  const transferStatusMode = yield* select(selectTransferStatusMode);
  const isInbound = (yield* select(selectFirstCallDirection)) === 'inbound';
  const send = isInbound ? ForwardApi.inboundToThirdParty : ForwardApi.outboundToThirdParty;
  return () =>
    send(sessionId, { caller, callerId, destinationNumber, transferStatusMode, transferMode: 'CONTROLLED_ABORT' });
}

export function* cancelWarmTransfer() {
  conferenceLog.info('Cancelling warm transfer');
  // Kept from before the request, because another consultation may have begun by the time it
  // returns.
  const consultedId = yield* select(selectSecondCallId);
  try {
    yield* dropSecondParty(yield* abortRequest());
    yield* put(actions.cancelWarmTransferSucceeded());
    conferenceLog.info('Cancelled warm transfer');
  } catch (error) {
    transferLog.error('Error in cancelWarmTransfer', error);
    yield* put(actions.cancelWarmTransferFailed());
  }

  // Reached after a failed abort too, so the agent gets back to the caller either way. The id
  // check spares a newer consultation.
  const { firstCall, secondCall } = yield* select(selectCallState);
  if (firstCall.mode === CallMode.TransferDialling && secondCall.callId === consultedId) yield* endSecondCall();
}

/** Only here: the backend is not told. */
export function* endSecondCall() {
  const { callId, direction } = yield* currentCall();
  // Read before the actions below change it: the hold check needs the calls as they were during
  // the consultation.
  const { firstCall, secondCall } = yield* select(selectCallState);
  yield* put(actions.clearCallForwardState());
  yield* put(callStateActions.setSecondCallEnding());
  yield* put(callStateActions.backToCall());
  // If the second call is on hold, the agent is already speaking to the caller and no hold is
  // wanted.
  if (!firstCall.isDeskPhone && !secondCall.isOnHold.value) {
    callLog.info('[endSecondCall] Putting first call on hold');
    yield* put(callStateActions.toggleHoldRequested({ callId, isOnHold: true }));
  }
  // On a falsy answer the worker stops, so setOnCall cannot bring back a call that has moved on
  // meanwhile.
  if (!(yield* waitOutDroppedCall())) return;
  yield* put(callStateActions.setOnCall(direction));
  yield* call(pushCallBarState);
}
