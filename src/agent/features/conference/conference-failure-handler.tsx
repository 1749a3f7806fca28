/*
 * Stands between the call's views and a failed attempt to add a member. A failed dial replaces the
 * view with a card, while a failed merge is cleaned up in an effect that sends the agent back to
 * the choice. Both cases are read from the prospective participant in the store.
 */
import { type PropsWithChildren, useEffect, useEffectEvent } from 'react';
import {
  callConferenceActions,
  callDestinationsActions,
  callStateActions,
  errorActions,
  selectConferenceParticipantCount,
  selectProspectiveParticipant,
  useAppSelector,
  useAppStore,
} from '../../state';
import { ErrorBoundary, FailureCard, InteractionTabPanel, useLocalizedStrings } from '../../ui';
import { conferenceFailureStrings } from './conference.strings';

/** Around a view of the call: tells of a member who couldn't be added, and leads back to choosing one. */
export function ConferenceFailureHandler({ children }: PropsWithChildren) {
  const { strings } = useLocalizedStrings(conferenceFailureStrings);
  const errorPreparing = useAppSelector((state) => selectProspectiveParticipant(state).isPrepared.isInError);
  const errorCompleting = useAppSelector((state) => selectProspectiveParticipant(state).isComplete.isInError);
  const { getState, dispatch } = useAppStore();

  const cleanUpFailedCompletion = useEffectEvent(() => {
    // Members in the list mean that a conference already runs; without them it is still a plain
    // call.
    const hasMembers = selectConferenceParticipantCount(getState()) > 0;
    dispatch(callDestinationsActions.clearFilters());
    // Must come before removeSecondCaller: dropForgottenMember runs on it and does nothing once
    // the second call has left the state.
    dispatch(callConferenceActions.clearPendingConferenceState());
    dispatch(callStateActions.removeSecondCaller());
    dispatch(hasMembers ? callStateActions.setConferenceSelecting() : callStateActions.setConferenceMode());
    dispatch(errorActions.showError({ message: 'FailCompleteConference' }));
  });

  useEffect(() => {
    if (errorCompleting) cleanUpFailedCompletion();
  }, [errorCompleting]);

  if (errorPreparing) return <FailureCard text={strings.failedToPrepareCaller} />;
  // The clean-up clears isInError, so the empty panel lasts only until then.
  return errorCompleting ? <InteractionTabPanel /> : <ErrorBoundary>{children}</ErrorBoundary>;
}
