import { call, put, select } from 'typed-redux-saga';
import { ConferenceApi, isRefusal } from '../../backend';
import { pushCallBarState } from '../../host';
import { CallMode, requireSessionId } from '../../model';
import {
  callConferenceActions as actions,
  callDestinationsActions,
  callStateActions,
  type RootState,
  selectConferenceParticipantCount,
  selectFirstCallMode,
  selectHasSecondCall,
  selectIsConferenceSelecting,
  selectProspectiveParticipant,
} from '../../state';
import { currentCall, releaseOnceDialled, releaseUnseenParty, reportRefusal, waitOutDroppedCall } from '../calls';
import { conferenceLog } from './conference-log';

/** Agent and caller are participants too. */
const selectHasGuests = (state: RootState) => selectConferenceParticipantCount(state) > 2;

const dropMember = () => ConferenceApi.complete(requireSessionId(), { accepted: false });

/** Only the answer may be lost, and the party on the line while the caller waits. */
export function* dropLostMember(error: unknown) {
  if (!isRefusal(error)) yield* releaseUnseenParty(dropMember);
}

/** After the backend has dropped the second call. */
export function* releaseProspectiveMember() {
  const { direction } = yield* currentCall();
  yield* put(callStateActions.setSecondCallEnding());
  if (!(yield* waitOutDroppedCall())) return;
  const hasGuests = yield* select(selectHasGuests);
  yield* put(hasGuests ? callStateActions.backToConference() : callStateActions.backToCall());
  yield* put(hasGuests ? callStateActions.setOnConference() : callStateActions.setOnCall(direction));
  yield* call(pushCallBarState);
  yield* put(callDestinationsActions.clearSelectedDestinationsState());
}

export function* cancelParticipantFromConference() {
  try {
    conferenceLog.info('Cancelling adding member to conference');
    yield* call(dropMember);
    yield* put(actions.cancelAddConferenceMemberSucceeded());
    yield* releaseProspectiveMember();
    conferenceLog.info('Cancelled adding member to conference');
  } catch (error) {
    conferenceLog.error('Error in cancelParticipantFromConference', error);
    yield* put(callDestinationsActions.clearSelectedDestinationsState());
    yield* put(actions.cancelAddConferenceMemberFailed());
    yield* reportRefusal(error);
  }
}

/** The hubs' news of the party's leg was lost in a cut. Nobody could let it join or end it. */
export function* dropUnknownMember() {
  const { isAttemptingToAdd } = yield* select(selectProspectiveParticipant);
  if (isAttemptingToAdd && !(yield* select(selectHasSecondCall)))
    yield* put(actions.cancelAddConferenceMemberRequested());
}

/** The leg of a party that joins may end as well, and the answer to that be lost. */
export function* leaveEndedMember() {
  const { isAttemptingToAdd, isComplete, isCanceled } = yield* select(selectProspectiveParticipant);
  const mayHaveJoined = isComplete.isLoading || isComplete.isInError;
  if (!isAttemptingToAdd || mayHaveJoined || isCanceled.isLoading) return;
  yield* put(actions.clearPendingConferenceState());
  yield* releaseProspectiveMember();
}

/** After a failed attempt the view forgets the dialled party, who would otherwise stay on the line. */
export function* dropForgottenMember() {
  if (!(yield* select(selectHasSecondCall))) return;
  yield* put(callStateActions.setSecondCallEnding());
  yield* releaseUnseenParty(dropMember);
}

/** Its notice would cover the call's views. */
export function* forgetFailedAttempt() {
  if ((yield* select(selectProspectiveParticipant)).isPrepared.isInError)
    yield* put(actions.clearPendingConferenceState());
}

function* leaveChoice() {
  const isRequested = (yield* select(selectProspectiveParticipant)).isAttemptingToAdd;
  const isConference = (yield* select(selectIsConferenceSelecting)) || (yield* select(selectHasGuests));
  yield* put(actions.clearPendingConferenceState());
  yield* put(callDestinationsActions.clearSelectedDestinationsState());
  yield* put(isConference ? callStateActions.backToConference() : callStateActions.backToCall());
  if (isRequested) yield* releaseOnceDialled(dropMember);
}

export function* cancelConference() {
  const mode = yield* select(selectFirstCallMode);
  const isChoosing = mode === CallMode.StartingConference || mode === CallMode.ConferenceSelecting;
  if (!isChoosing && (yield* select(selectHasSecondCall))) {
    yield* put(actions.cancelAddConferenceMemberRequested());
  } else {
    yield* leaveChoice();
  }
  yield* put(actions.setCancelConferenceSucceeded());
}
