/*
 * Describes the contract between a call bar element and the code around it: its tag, the values it
 * shows and the events it raises. The nested call bar state is flattened into one object, and the
 * type of the values is derived from that result, so both change together. The events are declared
 * once, and the raising function takes its names and arguments from there.
 */
import type { CallMode } from '../model';
import type { CallBarState, HoldRequest } from '../state';

export const callBarTag = 'app-call-bar';

/** What a call bar shows, under the names of the element's attributes. */
export function callBarValuesOf({ firstCall, secondCall, ...state }: CallBarState, language: string) {
  // Fields that both calls have are told apart by name: `firstCall.isOnHold` becomes `isOnHold`,
  // `secondCall.isOnHold` becomes `isSecondCallOnHold`. State that is not listed, such as
  // `appMode` or `transferDestination`, does not reach the element.
  return {
    language,
    mode: firstCall.mode,
    secondCallMode: secondCall.mode,
    secondCallId: secondCall.callId,
    direction: firstCall.direction,
    caller: firstCall.caller,
    conferenceParticipants: state.conferenceParticipants,
    time: state.time,
    isCallRecordingEnabled: state.isCallRecordingEnabled,
    isDualCallWieldingEnabled: state.isDualCallWieldingEnabled,
    isSecondCallAnswered: secondCall.isAnswered,
    isOnHold: firstCall.isOnHold,
    isSecondCallOnHold: secondCall.isOnHold,
    isMuted: firstCall.isMuted,
    isRecording: firstCall.isRecording,
    prospectiveParticipant: state.prospectiveParticipant,
    secondCallerNumber: state.secondCallerNumber,
    isHoldProcessing: firstCall.isOnHoldProcessing,
    isMuteProcessing: firstCall.isMuteProcessing,
    serverInitiatedCallType: state.serverInitiatedCallType,
    isOffline: state.isOffline,
    isCompleting: state.isCompleting,
    isCallHoldTimerEnabled: state.isCallHoldTimerEnabled,
  };
}

export type CallBarValues = ReturnType<typeof callBarValuesOf>;

/** What a call bar asks for: the element's events, each with its detail. */
export interface CallBarEvents {
  endCall(): void;
  toggleHold(request: HoldRequest): void;
  toggleMute(isMuted: boolean): void;
  toggleRecord(isRecording: boolean): void;
  enterTransferMode(): void;
  exitTransferMode(): void;
  enterConferenceMode(mode?: CallMode): void;
  exitConferenceMode(): void;
  cancelAddingMemberToConferenceCall(): void;
  cancelWarmTransfer(): void;
  manageAttendees(): void;
  completeWarmTransfer(): void;
  focusOnAddToConference(): void;
  completeConference(): void;
}

/**
 * Ties the detail to the name: 'toggleMute' needs one boolean, 'endCall' takes nothing more, and
 * 'enterConferenceMode' may leave out its mode.
 */
export type RaiseCallBarEvent = <Name extends keyof CallBarEvents>(
  name: Name,
  ...detail: Parameters<CallBarEvents[Name]>
) => void;
