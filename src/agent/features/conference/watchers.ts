/*
 * Connects the conference actions to the sagas that carry them out. Several sagas put actions that
 * start others from this list: a merge that succeeds brings on getJoinedMembers, and a cancelled
 * conference may go on to cancel the dialled member. Returning to a plain call or ending it clears
 * the conference state.
 */
import { put } from 'typed-redux-saga';
import { AgentRoute } from '../../model';
import {
  callConferenceActions as actions,
  agentStatusActions,
  callStateActions,
  duringCall,
  every,
  latest,
  leading,
  signalRStatusActions,
} from '../../state';
import { addCallerToConference, addIvrCallerToConference, mergeCallerToConference } from './adding';
import {
  cancelConference,
  cancelParticipantFromConference,
  dropForgottenMember,
  forgetFailedAttempt,
} from './cancelling';
import { getConferenceMembers, getJoinedMembers, refreshConference, removeConferenceMember } from './members';
import { setUpConferenceSelecting, setUpConferenceState } from './set-up';

/**
 * Runs on backToCall and setEndCall, so the next conference starts with an empty list of members.
 */
function* cleanUpConferenceState() {
  yield* put(actions.clearConferenceState());
}

/**
 * The merge is registered with leading, and the tests send its request twice to see that one guest
 * joins. A change of tab fetches the members only for the attendees tab.
 */
export const conferenceWatchers = [
  every(callStateActions.setConferenceMode, setUpConferenceState),
  every(callStateActions.setConferenceSelecting, setUpConferenceSelecting),
  duringCall(actions.addFirstCaller, addCallerToConference),
  duringCall(actions.addFirstCallerIVR, addIvrCallerToConference),
  duringCall(actions.completeConferenceRequested, mergeCallerToConference, leading),
  duringCall(actions.completeConferenceSucceeded, getJoinedMembers, latest),
  // Nobody tells of a member who hangs up.
  duringCall(agentStatusActions.setActiveTab, ({ payload }) =>
    payload === AgentRoute.ConferenceAttendees ? getConferenceMembers() : undefined,
  ),
  duringCall(actions.cancelAddConferenceMemberRequested, cancelParticipantFromConference),
  duringCall(signalRStatusActions.clientRegistered, refreshConference),
  duringCall(actions.setCancelConferenceRequested, cancelConference),
  duringCall(actions.clearPendingConferenceState, dropForgottenMember),
  every(callStateActions.backToConference, forgetFailedAttempt),
  duringCall(actions.conferenceMemberRemovalRequested, removeConferenceMember),
  every([callStateActions.backToCall, callStateActions.setEndCall], cleanUpConferenceState),
];
