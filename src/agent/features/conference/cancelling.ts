/*
 * Takes back an attempt to add a member, and returns the agent to the call or the conference.
 * cancelConference checks whether a party is being dialled; if so it puts the action that starts
 * cancelParticipantFromConference, otherwise it resets the state itself. leaveProspectiveMember is
 * the common way back, also used when adding fails. dropForgottenMember deals with the case where
 * the pending state was cleared first.
 */
import { call, put, select } from 'typed-redux-saga';
import { ConferenceApi } from '../../backend';
import { pushCallBarState } from '../../host';
import { requireSessionId } from '../../model';
import {
  callConferenceActions as actions,
  callDestinationsActions,
  callStateActions,
  type RootState,
  selectConferenceParticipantCount,
  selectHasSecondCall,
  selectIsConferenceDialling,
  selectIsConferenceSelecting,
  selectIsGuestExpected,
  selectProspectiveParticipant,
} from '../../state';
import { currentCall, dropSecondParty, dropUnseenParty, waitOutDroppedCall } from '../calls';
import { conferenceLog } from './conference-log';
import { getConferenceMembers } from './members';

/** Agent and caller are participants too. */
const selectHasGuests = (state: RootState) =>
  selectConferenceParticipantCount(state) > 2 || selectIsGuestExpected(state);

/**
 * Looks up the session on each call, so a later attempt to drop uses the session of that moment.
 */
export const dropMember = () => ConferenceApi.complete(requireSessionId(), { accepted: false });

/** The agent is back with the caller, or in the conference, whatever the backend has said. */
export function* leaveProspectiveMember() {
  if (!(yield* select(selectHasSecondCall))) return;
  const { direction } = yield* currentCall();
  yield* put(callStateActions.setSecondCallEnding());
  // Putting backToCall after the caller has hung up would bring an ending call back to life, so a
  // false answer stops here.
  if (!(yield* waitOutDroppedCall())) return;
  // Held in a constant because backToCall clears the conference state before the second put has to
  // choose.
  const hasGuests = yield* select(selectHasGuests);
  yield* put(hasGuests ? callStateActions.backToConference() : callStateActions.backToCall());
  yield* put(hasGuests ? callStateActions.setOnConference() : callStateActions.setOnCall(direction));
  yield* call(pushCallBarState);
  yield* put(callDestinationsActions.clearSelectedDestinationsState());
}

export function* cancelParticipantFromConference() {
  try {
    conferenceLog.info('Cancelling adding member to conference');
    yield* dropSecondParty(dropMember);
    yield* put(actions.cancelAddConferenceMemberSucceeded());
    conferenceLog.info('Cancelled adding member to conference');
  } catch (error) {
    conferenceLog.error('Error in cancelParticipantFromConference', error);
    yield* put(actions.cancelAddConferenceMemberFailed());
  }
  // Outside the try, so the agent gets back even when the drop was refused.
  yield* leaveProspectiveMember();
}

/** After a failed attempt the view forgets the dialled party, who would otherwise stay on the line. */
export function* dropForgottenMember() {
  if (!(yield* select(selectHasSecondCall))) return;
  yield* put(callStateActions.setSecondCallEnding());
  yield* dropUnseenParty(dropMember);
  // Only the answer to the join may have been lost.
  yield* getConferenceMembers();
}

/** Its notice would cover the call's views. */
export function* forgetFailedAttempt() {
  // Checked first, because clearing also cancels a dial under way and starts dropForgottenMember.
  if ((yield* select(selectProspectiveParticipant)).isPrepared.isInError)
    yield* put(actions.clearPendingConferenceState());
}

export function* cancelConference() {
  if ((yield* select(selectIsConferenceDialling)) && (yield* select(selectHasSecondCall))) {
    yield* put(actions.cancelAddConferenceMemberRequested());
  } else {
    // Asked before the puts below, which change the state it is read from.
    const isConference = (yield* select(selectIsConferenceSelecting)) || (yield* select(selectHasGuests));
    yield* put(actions.clearPendingConferenceState());
    yield* put(callDestinationsActions.clearSelectedDestinationsState());
    yield* put(isConference ? callStateActions.backToConference() : callStateActions.backToCall());
  }
  yield* put(actions.setCancelConferenceSucceeded());
}
