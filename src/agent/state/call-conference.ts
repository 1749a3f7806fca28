/*
 * Follows the adding of a member to a call, the list of members, the removal of one and the
 * cancelling of the conference. An attempt to add somebody starts with `addFirstCaller` or
 * `addFirstCallerIVR`, goes through preparation and ends in completion or cancellation, with its
 * progress kept in `prospectiveParticipant`. The steps have their own flags, so that a view can
 * tell which one is loading or has failed. Starting a new attempt clears the flags of the last one
 * but keeps the chosen destination.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import type { ConferenceMember, Destination } from '../model';
import type { CallerId } from './caller-id';
import {
  type FlagState,
  failed,
  flagOff,
  loading,
  markFailed,
  markLoading,
  markSettled,
  type RequestState,
  settled,
} from './requests';
import type { RootState } from './root';

export interface ProspectiveParticipant {
  destination?: Destination;
  /**
   * Raised when an attempt begins and lowered when preparation fails, completion succeeds or a
   * cancellation is answered. A failed completion leaves it raised.
   */
  isAttemptingToAdd: boolean;
  attemptedNumber?: string;
  isPrepared: FlagState;
  isComplete: FlagState;
  isCanceled: FlagState;
}

export interface CallConferenceState {
  participants: RequestState<ConferenceMember[]>;
  /** Somebody has joined, and no list has named more than agent and caller since. */
  isGuestExpected: boolean;
  prospectiveParticipant: ProspectiveParticipant;
  removeParticipant: RequestState<{ success: boolean; memberId?: string }>;
  cancelConference: FlagState;
}

/**
 * The empty participant that attempts start from and clearing returns to. It is shared, so
 * reducers must spread it or assign it whole; writing to it right after assigning it in the same
 * reducer would change the constant itself.
 */
const nobody: ProspectiveParticipant = {
  isAttemptingToAdd: false,
  isPrepared: flagOff,
  isComplete: flagOff,
  isCanceled: flagOff,
};

const initialState: CallConferenceState = {
  participants: settled([]),
  isGuestExpected: false,
  prospectiveParticipant: nobody,
  removeParticipant: settled({ success: false }),
  cancelConference: flagOff,
};

/**
 * Spreads `nobody` first, so flags left by the previous member disappear. Without that, a second
 * attempt would begin with `isComplete` still true from the first.
 */
function beginAttempt(state: CallConferenceState, attemptedNumber?: string): void {
  const { destination } = state.prospectiveParticipant;
  state.prospectiveParticipant = { ...nobody, destination, attemptedNumber, isAttemptingToAdd: true };
}

export const callConferenceSlice = createSlice({
  name: 'callConference',
  initialState,
  reducers: {
    setProspectiveParticipant(state, { payload }: PayloadAction<Destination | undefined>) {
      state.prospectiveParticipant.destination = payload;
    },
    addFirstCaller(state, { payload }: PayloadAction<{ attemptedNumber: string; callerId?: CallerId }>) {
      beginAttempt(state, payload.attemptedNumber);
    },
    addFirstCallerIVR(state, _action: PayloadAction<{ callerId?: string; ivrId: string; name?: string }>) {
      // No number is passed, so `attemptedNumber` becomes undefined and one left by an earlier
      // attempt is cleared.
      beginAttempt(state);
    },
    prepareParticipantRequested(state) {
      state.prospectiveParticipant.isPrepared = loading(false);
    },
    prepareParticipantSucceeded(state) {
      state.prospectiveParticipant.isPrepared = settled(true);
    },
    prepareParticipantFailed(state) {
      state.prospectiveParticipant.isPrepared = failed(false);
      // Ends the attempt, but the destination and the attempted number stay in place.
      state.prospectiveParticipant.isAttemptingToAdd = false;
    },
    conferenceMembersRequested(state) {
      markLoading(state.participants);
    },
    conferenceMembersSucceeded(state, { payload }: PayloadAction<ConferenceMember[]>) {
      state.participants = settled(payload);
      // Agent and caller make two, so only a list of three or more shows that the guest has
      // arrived. A list of two that comes in just after the completion leaves the flag raised.
      if (payload.length > 2) state.isGuestExpected = false;
    },
    conferenceMembersFailed(state) {
      markFailed(state.participants);
    },
    conferenceMemberRemovalRequested(state, { payload: memberId }: PayloadAction<string>) {
      // Keeps the member's id beside the result, so that it is known whose removal is running, and
      // resets `success` from an earlier removal.
      state.removeParticipant = loading({ success: false, memberId });
    },
    conferenceMemberRemovalSucceeded(state) {
      markSettled(state.removeParticipant);
      // Settling ends the request, while `success` is a field of the value and has to be set
      // separately. Changing it in place keeps the `memberId` stored by the request.
      state.removeParticipant.value.success = true;
    },
    conferenceMemberRemovalFailed(state) {
      markFailed(state.removeParticipant);
    },
    completeConferenceRequested(state) {
      state.prospectiveParticipant.isComplete = loading(false);
    },
    completeConferenceSucceeded(state) {
      state.prospectiveParticipant.isComplete = settled(true);
      state.prospectiveParticipant.isAttemptingToAdd = false;
      // The member list may still be the old one at this point, so the flag bridges the time until
      // a list with more than two members is stored.
      state.isGuestExpected = true;
    },
    completeConferenceFailed(state) {
      state.prospectiveParticipant.isComplete = failed(false);
    },
    cancelAddConferenceMemberRequested(state) {
      state.prospectiveParticipant.isCanceled = loading(false);
    },
    cancelAddConferenceMemberSucceeded(state) {
      // Success and failure of the cancellation both empty the participant, destination included;
      // they differ only in the flag that is left to tell the outcome.
      state.prospectiveParticipant = { ...nobody, isCanceled: settled(true) };
    },
    cancelAddConferenceMemberFailed(state) {
      state.prospectiveParticipant = { ...nobody, isCanceled: failed(false) };
    },
    setCancelConferenceRequested(state) {
      state.cancelConference = loading(false);
    },
    setCancelConferenceSucceeded(state) {
      state.cancelConference = settled(true);
    },
    setCancelConferenceFailed(state) {
      state.cancelConference = failed(false);
    },
    // Drops only the pending participant, with its destination and flags; the member list and the
    // expected guest stay, whereas `clearConferenceState` resets them too.
    clearPendingConferenceState(state) {
      state.prospectiveParticipant = nobody;
    },
    clearConferenceState: () => initialState,
  },
});

export const callConferenceActions = callConferenceSlice.actions;

export const selectProspectiveParticipant = (state: RootState) => state.callConference.prospectiveParticipant;
export const selectConferenceParticipants = (state: RootState) => state.callConference.participants.value;
export const selectIsGuestExpected = (state: RootState) => state.callConference.isGuestExpected;
export const selectConferenceParticipantCount = (state: RootState) => selectConferenceParticipants(state).length;
