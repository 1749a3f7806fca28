/*
 * Combines many parts of the store into the one object that describes the call bar. The selector
 * is memoized: while no input changes, it returns the same object as before. Small inline
 * selectors pick single fields out of the timer, the destination and the settings, so that other
 * changes in those objects do not lead to a new result.
 */
import { createSelector } from '@reduxjs/toolkit';
import { CallMode } from '../model';
import {
  type CallBarState,
  type RootState,
  selectAppMode,
  selectCallForward,
  selectCallState,
  selectConferenceParticipantCount,
  selectIsConnectionError,
  selectIsHandingOver,
  selectIsHostFeatureOn,
  selectPersonalSettings,
  selectProspectiveParticipant,
  selectSelectedDestination,
  selectStatusTimer,
} from '../state';

/**
 * Inputs and parameters are matched by position, so a new one must go in at the same place in both
 * lists. Two neighbours of the same type, such as the last two flags, could be swapped without a
 * type error.
 */
export const selectCallBarState = createSelector(
  [
    selectCallState,
    selectCallForward,
    selectProspectiveParticipant,
    selectConferenceParticipantCount,
    selectAppMode,
    selectIsConnectionError,
    selectIsHandingOver,
    (state: RootState) => selectStatusTimer(state).seconds,
    (state: RootState) => selectSelectedDestination(state)?.number,
    (state: RootState) => selectPersonalSettings(state).isCallRecordingEnabled,
    (state: RootState) => selectIsHostFeatureOn(state, 'dualCallWieldingMode'),
    (state: RootState) => selectIsHostFeatureOn(state, 'callHoldTimer'),
  ],
  (
    { firstCall, secondCall, serverInitiatedCallers },
    forward,
    joining,
    conferenceParticipants,
    appMode,
    isOffline,
    isHandingOver,
    time,
    secondCallerNumber,
    mayRecord,
    isDualCallWieldingEnabled,
    isCallHoldTimerEnabled,
  ): CallBarState => {
    const { caller, direction, mode, isMuted, isOnHold, isRecording } = firstCall;
    // Only the two dialling modes have an entry. In any other mode the lookup below gives
    // undefined, and there is no prospective participant; the cast hides this from the compiler.
    const dialled = {
      [CallMode.TransferDialling]: forward.destination,
      [CallMode.ConferenceDialling]: joining.destination,
    };
    // Mute and hold are each split into a current `value` and an `isLoading` flag, which becomes
    // the matching `Processing` field. Recording is offered only if the setting allows it and the
    // first call is neither dialing nor ringing.
    return {
      firstCall: {
        caller,
        direction,
        mode,
        isMuted: isMuted.value,
        isMuteProcessing: isMuted.isLoading,
        isOnHold: isOnHold.value,
        isOnHoldProcessing: isOnHold.isLoading,
        isRecording: isRecording.value,
      },
      secondCall: {
        isOnHold: secondCall.isOnHold.value,
        mode: secondCall.mode,
        callId: secondCall.callId,
        isAnswered: secondCall.isAnswered,
      },
      isDiallingNewCaller: joining.isPrepared.value && !joining.isComplete.value,
      isCallRecordingEnabled: mayRecord && mode !== CallMode.Dialing && mode !== CallMode.Ringing,
      prospectiveParticipant: dialled[mode as keyof typeof dialled],
      transferDestination: forward.destination,
      chosenPhoneNumber: forward.chosenNumber,
      serverInitiatedCallType: serverInitiatedCallers?.type,
      conferenceParticipants,
      time,
      secondCallerNumber,
      appMode,
      isOffline,
      isCompleting: isHandingOver || joining.isComplete.isLoading,
      isDualCallWieldingEnabled,
      isCallHoldTimerEnabled,
    };
  },
);
