/*
 * Ties the store actions of a transfer to their workers. Some workers start others through this
 * list: cancelTransfer requests cancelWarmTransfer, and completeWarmTransfer dispatches a
 * third-party forward. The two cancelling workers are bound with duringCall, the rest with every.
 */
import { put } from 'typed-redux-saga';
import {
  callForwardActions as actions,
  callStateActions,
  callTransferActions,
  duringCall,
  every,
  registrationActions,
} from '../../state';
import { forwardToAutomatedDestination, forwardToThirdParty } from './forward';
import { setUpTransferState } from './set-up';
import { getTransferTemplate, saveInboundTransferData, saveOutboundTransferData } from './transfer-information';
import { cancelTransfer, cancelWarmTransfer, completeWarmTransfer } from './warm-transfer';

/**
 * Runs when the call ends, so that the next one does not begin with the former destination and
 * number.
 */
function* forgetForward() {
  yield* put(actions.clearCallForwardState());
}

/**
 * The template is fetched at registration and again by setUpTransferState, which clears the form
 * before it does so.
 */
export const transferWatchers = [
  every(registrationActions.setRegistrationSucceeded, getTransferTemplate),
  every(callStateActions.setTransferMode, setUpTransferState),
  every(actions.forwardInboundCallToThirdParty, forwardToThirdParty('Inbound')),
  every(actions.forwardOutboundCallToThirdParty, forwardToThirdParty('Outbound')),
  every(actions.forwardInboundCallToAutomatedDestination, forwardToAutomatedDestination('Inbound')),
  every(actions.forwardOutboundCallToAutomatedDestination, forwardToAutomatedDestination('Outbound')),
  every(actions.completeWarmTransferRequested, completeWarmTransfer),
  duringCall(actions.setCancelTransferRequested, cancelTransfer),
  duringCall(actions.cancelWarmTransferRequested, cancelWarmTransfer),
  every(callTransferActions.setInboundDataSaveRequested, saveInboundTransferData),
  every(callTransferActions.setOutboundDataSaveRequested, saveOutboundTransferData),
  every(callStateActions.setEndCall, forgetForward),
];
