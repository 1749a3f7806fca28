/*
 * Connects the store's call actions to the sagas that carry them out. The exported list pairs an
 * action, or a group of actions, with one worker, so that a single action can start several:
 * setIncomingCall alone has five entries, from the call bar's data to forgetting the former
 * interaction. Workers entered through duringCall are tied to the call and stop once it begins to
 * end, while those entered through every are not, which is why the steps of the ending itself are
 * entered that way. The small generators kept here each put one clearing action, and the rest of
 * the work is imported.
 */
import { put } from 'typed-redux-saga';
import { IncomingInteractionKind, notifyIncomingCall, pushCallBarData } from '../../host';
import {
  callStateActions as actions,
  authenticationActions,
  callConferenceActions,
  callDestinationsActions,
  callerIdActions,
  chatsActions,
  classificationActions,
  duringCall,
  emailActions,
  errorActions,
  every,
  latest,
  outboundActions,
  registrationActions,
  signalRStatusActions,
} from '../../state';
import { getAdditionalCallersInformation } from './caller-ids';
import { catchUpWithCall } from './catching-up';
import { callEnding, endCall, startWrapUp } from './ending';
import { showRecordingAsResumed, toggleHoldRequested } from './hold';
import { toggleMuteRequested, toggleRecordRequested } from './mute-and-record';
import { callOutboundInitiated, makeOutboundCall } from './outbound';
import { getTransferInboundInfo, mirrowCallExistsCheck, noteConfirmedCall, noteUnconfirmedCall } from './ringing';
import { goToMonitoring, leaveClassificationRoute, redirectToCallDetails, routeBackToCall } from './routing';

/**
 * Runs when a call has ended and when the agent goes back from dialling to the call. The list
 * leaves out backToConference, so a return to the conference keeps the destinations as they are;
 * adding that action to the entry would change this.
 */
function* clearDestinations() {
  yield* put(callDestinationsActions.clearDestinationsState());
}

/**
 * Runs on backToCall and backToConference but not on setEndCall, so the end of a call does not by
 * itself put the default caller ID back. This is the reverse of clearDestinations, which covers
 * the end of the call and leaves out the conference.
 */
function* resetCallerId() {
  yield* put(callerIdActions.resetDefaultCallerIdToDefault());
}

/**
 * Started by whatever opens a new piece of work: an incoming call, an outbound one from the server
 * or the agent, a new chat, an assigned email or a further participant. A new way to begin an
 * interaction has to be added to that entry, or the former one stays remembered beside it.
 */
function* forgetFormerInteraction() {
  yield* put(errorActions.forgetFormerInteraction());
}

/*
 * How an answered call ends:
 *
 * | action          | comes from                                       | leads to                                          |
 * | --------------- | ------------------------------------------------ | ------------------------------------------------- |
 * | `setCallEnding` | hub `endOfCall`, host `endCall$`, the agent's    | mode Ending: the workers of `duringCall` end, the |
 * |                 | end of a call that is gone                       | bar says so for 3 s                               |
 * | `cleanUpCall`   | those 3 s, or a pick-up that comes after the end | `setEndCall`, then the status BusyWrappingUp      |
 * | `setEndCall`    | `cleanUpCall`                                    | mode Ended: destinations, forward and conference  |
 * |                 |                                                  | are forgotten, the call's view comes back         |
 * | `removeCaller`  | the status after the wrap-up, an unanswered call | no call                                           |
 */
export const callWatchers = [
  every(registrationActions.setRegistrationSucceeded, getAdditionalCallersInformation),

  every(actions.setIncomingCall, pushCallBarData),
  every(actions.setIncomingCall, () => notifyIncomingCall(IncomingInteractionKind.IncomingCall)),
  duringCall(actions.setIncomingCall, getTransferInboundInfo),
  every(actions.setIncomingCall, redirectToCallDetails),
  every(actions.mirrowCallConfirmationRequested, mirrowCallExistsCheck),
  every(actions.mirrowCallConfirmationSucceeded, noteConfirmedCall),
  every([actions.mirrowCallConfirmationFailed, actions.callAcknowledgementFailed], noteUnconfirmedCall),

  every(outboundActions.outboundCallRequested, makeOutboundCall),
  duringCall(actions.setOutboundCallInitiated, callOutboundInitiated, latest),

  duringCall(actions.toggleHoldRequested, toggleHoldRequested, latest),
  every([actions.setSecondCallEnding, actions.setOnConference], showRecordingAsResumed),
  duringCall(actions.toggleMuteRequested, toggleMuteRequested),
  duringCall(actions.toggleRecordRequested, toggleRecordRequested, latest),

  duringCall(signalRStatusActions.clientRegistered, catchUpWithCall, latest),

  every(actions.endCallRequested, endCall),
  every(actions.setCallEnding, callEnding),
  every(actions.cleanUpCall, startWrapUp),

  every([actions.setEndCall, actions.backToCall], clearDestinations),
  every([actions.setEndCall, actions.backToCall, actions.backToConference], routeBackToCall),
  every([actions.backToCall, actions.backToConference], resetCallerId),
  every([actions.setWarmTransferMode, actions.setConferenceDiallingMode], routeBackToCall),
  every(
    [
      actions.setIncomingCall,
      actions.setIncomingServerInitiatedOutboundCall,
      outboundActions.startDiallingOutRequested,
      chatsActions.addChat,
      emailActions.setAssignedEmailInfo,
      callConferenceActions.prepareParticipantRequested,
    ],
    forgetFormerInteraction,
  ),
  every(authenticationActions.goToStatisticsPage, goToMonitoring),
  every(classificationActions.saveDispositionRequested, leaveClassificationRoute),
];
