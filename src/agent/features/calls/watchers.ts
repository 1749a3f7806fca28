import { put } from 'typed-redux-saga';
import { IncomingInteractionKind, notifyIncomingCall, pushCallBarData } from '../../host';
import {
  callStateActions as actions,
  authenticationActions,
  callDestinationsActions,
  callerIdActions,
  classificationActions,
  every,
  latest,
  outboundActions,
  registrationActions,
} from '../../state';
import { getAdditionalCallersInformation } from './caller-ids';
import { callEnding, endCall, startWrapUp } from './ending';
import { showRecordingAsResumed, toggleHoldRequested } from './hold';
import { toggleMuteRequested, toggleRecordRequested } from './mute-and-record';
import { callOutboundInitiated, makeOutboundCall } from './outbound';
import { getTransferInboundInfo, mirrowCallExistsCheck, noteConfirmedCall, noteUnconfirmedCall } from './ringing';
import { goToMonitoring, leaveClassificationRoute, redirectToCallDetails, routeBackToCall } from './routing';

function* clearDestinations() {
  yield* put(callDestinationsActions.clearDestinationsState());
}

function* resetCallerId() {
  yield* put(callerIdActions.resetDefaultCallerIdToDefault());
}

export const callWatchers = [
  every(registrationActions.setRegistrationSucceeded, getAdditionalCallersInformation),

  every(actions.setIncomingCall, pushCallBarData),
  every(actions.setIncomingCall, () => notifyIncomingCall(IncomingInteractionKind.IncomingCall)),
  every(actions.setIncomingCall, getTransferInboundInfo),
  every(actions.setIncomingCall, redirectToCallDetails),
  every(actions.mirrowCallConfirmationRequested, mirrowCallExistsCheck),
  every(actions.mirrowCallConfirmationSucceeded, noteConfirmedCall),
  every([actions.mirrowCallConfirmationFailed, actions.callAcknowledgementFailed], noteUnconfirmedCall),

  every(outboundActions.outboundCallRequested, makeOutboundCall),
  latest(actions.setOutboundCallInitiated, callOutboundInitiated),

  every(actions.toggleHoldRequested, toggleHoldRequested),
  every([actions.setSecondCallEnding, actions.setOnConference], showRecordingAsResumed),
  every(actions.toggleMuteRequested, toggleMuteRequested),
  every(actions.toggleRecordRequested, toggleRecordRequested),

  every(actions.endCallRequested, endCall),
  every(actions.setCallEnding, callEnding),
  every(actions.cleanUpCall, startWrapUp),

  every([actions.setEndCall, actions.backToCall], clearDestinations),
  every([actions.setEndCall, actions.backToCall, actions.backToConference], routeBackToCall),
  every([actions.backToCall, actions.backToConference], resetCallerId),
  every(authenticationActions.goToStatisticsPage, goToMonitoring),
  every(classificationActions.saveDispositionRequested, leaveClassificationRoute),
];
