import { put } from 'typed-redux-saga';
import { callConferenceActions as actions, callStateActions, every, leading } from '../../state';
import { addCallerToConference, addIvrCallerToConference, mergeCallerToConference } from './adding';
import {
  cancelConference,
  cancelParticipantFromConference,
  dropForgottenMember,
  forgetFailedAttempt,
} from './cancelling';
import { getConferenceMembers, removeConferenceMember } from './members';
import { setUpConferenceSelecting, setUpConferenceState } from './set-up';

function* cleanUpConferenceState() {
  yield* put(actions.clearConferenceState());
}

export const conferenceWatchers = [
  every(callStateActions.setConferenceMode, setUpConferenceState),
  every(callStateActions.setConferenceSelecting, setUpConferenceSelecting),
  every(actions.addFirstCaller, addCallerToConference),
  every(actions.addFirstCallerIVR, addIvrCallerToConference),
  leading(actions.completeConferenceRequested, mergeCallerToConference),
  every(actions.completeConferenceSucceeded, getConferenceMembers),
  every(actions.cancelAddConferenceMemberRequested, cancelParticipantFromConference),
  every(actions.setCancelConferenceRequested, cancelConference),
  every(actions.clearPendingConferenceState, dropForgottenMember),
  every([callStateActions.backToCall, callStateActions.backToConference], forgetFailedAttempt),
  every(actions.conferenceMemberRemovalRequested, removeConferenceMember),
  every(callStateActions.setEndCall, cleanUpConferenceState),
];
