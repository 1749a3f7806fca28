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
  selectHasSecondCall,
  selectIsHandingOver,
  selectSecondCallId,
  selectTransferConferenceCallerId,
  selectTransferStatusMode,
} from '../../state';
import { callLog, currentCall, releaseOnceDialled, releaseUnseenParty, waitOutDroppedCall } from '../calls';
import { transferLog } from './transfer-log';

const conferenceLog = logUnder('Call Conference');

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

function* leaveChoice() {
  const abort = (yield* select(selectCallForward)).inProgress && (yield* abortRequest());
  if (abort) yield* put(actions.clearCallForwardState());
  yield* put(callStateActions.backToCall());
  if (abort) yield* releaseOnceDialled(abort);
}

export function* cancelTransfer() {
  if (yield* select(selectIsHandingOver)) return;
  const mode = yield* select(selectFirstCallMode);
  if (mode === CallMode.TransferSelecting) yield* leaveChoice();
  if (mode === CallMode.TransferDialling) yield* put(actions.cancelWarmTransferRequested());
  yield* put(actions.setCancelTransferSucceeded());
}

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
  const consultedId = yield* select(selectSecondCallId);
  let unsentAbort: (() => Promise<void>) | undefined;
  try {
    unsentAbort = yield* abortRequest();
    yield* call(unsentAbort);
    unsentAbort = undefined;
    yield* put(actions.cancelWarmTransferSucceeded());
    conferenceLog.info('Cancelled warm transfer');
  } catch (error) {
    transferLog.error('Error in cancelWarmTransfer', error);
    yield* put(actions.cancelWarmTransferFailed());
  }

  const { firstCall, secondCall } = yield* select(selectCallState);
  if (firstCall.mode !== CallMode.TransferDialling || secondCall.callId !== consultedId) return;
  yield* endSecondCall();
  if (unsentAbort) yield* releaseUnseenParty(unsentAbort);
}

function selectIsConsulting(state: RootState): boolean {
  const { completed, inProgress, isHandingOver } = selectCallForward(state);
  return !isHandingOver && (inProgress || completed);
}

/** The leg of a party that takes the call over may end as well. */
export function* leaveEndedConsultation() {
  const { isCanceled } = yield* select(selectCallForward);
  if ((yield* select(selectIsConsulting)) && !isCanceled.isLoading) yield* put(actions.cancelWarmTransferRequested());
}

/** The hubs' news of the consulted party's leg was lost in a cut. Nobody could switch to it or end it. */
export function* dropUnknownConsultation() {
  if (!(yield* select(selectIsConsulting)) || (yield* select(selectHasSecondCall))) return;
  yield* put(actions.cancelWarmTransferRequested());
  yield* put(actions.clearCallForwardState());
  yield* put(callStateActions.backToCall());
}

/** Only here: the backend is not told. */
export function* endSecondCall() {
  const { callId, direction } = yield* currentCall();
  const { firstCall, secondCall } = yield* select(selectCallState);
  yield* put(actions.clearCallForwardState());
  yield* put(callStateActions.setSecondCallEnding());
  yield* put(callStateActions.backToCall());
  if (!firstCall.isDeskPhone && !secondCall.isOnHold.value) {
    callLog.info('[endSecondCall] Putting first call on hold');
    yield* put(callStateActions.toggleHoldRequested({ callId, isOnHold: true }));
  }
  if (!(yield* waitOutDroppedCall())) return;
  yield* put(callStateActions.setOnCall(direction));
  yield* call(pushCallBarState);
}
