/*
 * Hands a call over to a number or to an automated destination, such as a queue. Each exported
 * function builds the saga for one direction; it puts a Requested action, sends the request, and
 * then puts Succeeded or Failed under a name made from the direction. Success leads back to the
 * call's view, while a failure is reported according to the kind of transfer. The later steps are
 * tied to the call's id, since the call may end while an answer is awaited.
 */
import type { PayloadAction } from '@reduxjs/toolkit';
import { call, delay, put, race, select, take } from 'typed-redux-saga';
import { ErrorResponse, ForwardApi, isRefusal, refusalMentions } from '../../backend';
import { pushCallBarState } from '../../host';
import { BackendErrorCode, type Destination, requireSessionId } from '../../model';
import {
  callForwardActions as actions,
  callDestinationsActions,
  callStateActions,
  type ForwardToAutomatedDestination,
  type ForwardToNumber,
  selectCallIdUntilEnd,
  selectIsTransferSelecting,
  selectPersonalSettings,
  whileOnCall,
} from '../../state';
import { dialSecondParty, reportRefusal, routeBackToCall, withSpinner } from '../calls';
import { transferLog } from './transfer-log';
import { abortRequest, endSecondCall } from './warm-transfer';

type Direction = 'Inbound' | 'Outbound';

const lostCallMs = 10_000;

/**
 * Going back to the call is needed only while the agent is still selecting a target; otherwise the
 * view stays as it is.
 */
function* giveUpForward() {
  yield* put(actions.clearCallForwardState());
  if (yield* select(selectIsTransferSelecting)) yield* put(callStateActions.backToCall());
}

const cancellations = [actions.cancelWarmTransferRequested.type, actions.setCancelTransferRequested.type];

/** Gives false when the agent has cancelled a consultation that was not yet answered. */
function* sendToNumber(direction: Direction, { caller, callerId, chosenNumber, transferType }: ForwardToNumber) {
  const sessionId = requireSessionId();
  const settings = yield* select(selectPersonalSettings);
  const isStart = transferType === 'CONTROLLED_START';
  // For an outbound call the host gets the state of the call bar before the request goes out.
  if (direction === 'Outbound') yield* call(pushCallBarState);
  const send = direction === 'Inbound' ? ForwardApi.inboundToThirdParty : ForwardApi.outboundToThirdParty;
  // Wrapped in a function so that the request starts when the dialling or the spinner calls for
  // it, not here.
  const request = () =>
    send(sessionId, {
      caller,
      callerId,
      transferMode: transferType,
      destinationNumber: chosenNumber,
      transferStatusMode: settings.transferStatusMode,
      timeout: isStart ? settings.supervisedCallTransferTimeout : settings.unsupervisedCallTransferTimeout,
    });
  // A consultation dials a second party and can be cancelled before the answer, so its result may
  // be false. The other transfer types have no such way out and give true, or throw.
  if (isStart) {
    const drop = yield* abortRequest();
    return yield* dialSecondParty({ dial: request, drop, cancellations, mode: callStateActions.setWarmTransferMode() });
  }
  yield* withSpinner(() => call(request));
  return true;
}

function* reportFailure({ transferType }: ForwardToNumber, error: unknown) {
  yield* reportRefusal(error);
  const isCalleeGone =
    error instanceof ErrorResponse && error.code === BackendErrorCode.CALLEE_HUNG_UP_OR_INVALID_CALL_ID;
  // A failed blind transfer is given up, and a failed start of a consultation ends the second
  // call. In the later steps the consultation stays open, unless the error says that the callee is
  // gone.
  if (transferType === 'BLIND') yield* giveUpForward();
  else if (transferType === 'CONTROLLED_START') yield* endSecondCall();
  else if (isCalleeGone) yield* put(actions.cancelWarmTransferRequested());
}

/** What was handed over has left the agent, so its success may come after the call's end. */
export const forwardToThirdParty = (direction: Direction) =>
  function* ({ payload }: PayloadAction<ForwardToNumber>) {
    // For Inbound this gives forwardInboundCallToThirdParty, the stem of all three action names
    // and of the log entry.
    const name = `forward${direction}CallToThirdParty` as const;
    try {
      yield* put(actions[`${name}Requested`]());
      // A cancelled consultation ends here with neither Succeeded nor Failed.
      if (!(yield* sendToNumber(direction, payload))) return;
      yield* put(actions[`${name}Succeeded`]());
      yield* call(routeBackToCall);
      // After CONTROLLED_START the consultation has just begun, and its later steps still need the
      // forward state.
      if (payload.transferType !== 'CONTROLLED_START') yield* put(actions.clearCallForwardState());
    } catch (error) {
      transferLog.error(`Error in ${name}`, error);
      yield* put(actions[`${name}Failed`]());
      yield* whileOnCall(payload.caller.callId, () => reportFailure(payload, error));
    }
  };

const automatedForwards = {
  Inbound: new Map([
    ['IVR', ForwardApi.inboundToIvr],
    ['Queues', ForwardApi.inboundToQueue],
  ]),
  Outbound: new Map([['IVR', ForwardApi.outboundToIvr]]),
};

function* sendToAutomatedDestination(direction: Direction, { caller, destination }: ForwardToAutomatedDestination) {
  const sessionId = requireSessionId();
  const send = automatedForwards[direction].get(destination.destinationType);
  // Reached for a type that the direction lacks: Queues is there for Inbound but not for Outbound.
  // The error is thrown before a request is made.
  if (!send) throw new Error('No destination type given');
  yield* call(send, sessionId, caller.callId ?? '', destination.id);
}

function* reportAutomatedFailure(direction: Direction, { id }: Destination, error: unknown) {
  // An unattended queue is marked in the list of destinations instead of being reported as a
  // refusal. The return also keeps the forward state of an outbound call.
  if (refusalMentions(error, 'QueueUnattended')) {
    transferLog.error('Error transferring to unattended queue - updating destination to reflect empty queue');
    yield* put(callDestinationsActions.setDestinationAsUnattended(id));
    return;
  }
  yield* reportRefusal(error);
  if (direction === 'Outbound') yield* giveUpForward();
}

function* waitForNextAttempt(name: `forward${Direction}CallToAutomatedDestination`) {
  // A new attempt ends the wait early, because it then looks after its own result.
  yield* race([take(actions[name]), delay(lostCallMs)]);
}

export const forwardToAutomatedDestination = (direction: Direction) =>
  function* ({ payload }: PayloadAction<ForwardToAutomatedDestination>) {
    const name = `forward${direction}CallToAutomatedDestination` as const;
    try {
      yield* put(actions[`${name}Requested`]());
      yield* withSpinner(() => sendToAutomatedDestination(direction, payload));
      yield* put(actions[`${name}Succeeded`]());
      payload.onSuccess?.();
      yield* call(routeBackToCall);
      yield* put(actions.clearCallForwardState());
    } catch (error) {
      transferLog.error(`Error in ${name}`, error);
      yield* put(actions[`${name}Failed`]());
      const { caller, destination } = payload;
      yield* whileOnCall(caller.callId, () => reportAutomatedFailure(direction, destination, error));
      // A refusal is a definite answer: the call was not handed over, so there is nothing to wait
      // for.
      if (isRefusal(error)) return;
      // Only the answer may be lost. What was written for the next agent then follows the call.
      yield* whileOnCall(caller.callId, () => waitForNextAttempt(name));
      // If the answer for call c1 is lost and c1 is no longer the current call after the wait, the
      // forward counts as done. If c1 is still there after 10 seconds or at a new attempt,
      // onSuccess is not run.
      if ((yield* select(selectCallIdUntilEnd)) !== caller.callId) payload.onSuccess?.();
    }
  };
