/*
 * Derives answers about the current call from the root state and changes nothing. Plain readers
 * return a stored field, and the later selectors build on them. Many yes-or-no answers come from
 * the mode of the first call, through one shared membership test. Two selectors look beyond the
 * call slice: the queue id is searched by queue name, and the check for a call without a mode
 * reads the outbound slice.
 */
import { CallMode, INCOMING_MODES, SecondCallMode } from '../model';
import { isUnanswered } from './call-state';
import { selectQueueByName } from './queues';
import type { RootState } from './root';

export const selectCallState = (state: RootState) => state.callState;
export const selectFirstCallMode = (state: RootState) => state.callState.firstCall.mode;
export const selectFirstCaller = (state: RootState) => state.callState.firstCall.caller;
export const selectFirstCallDirection = (state: RootState) => state.callState.firstCall.direction;
export const selectFirstCallAudioPathId = (state: RootState) => state.callState.firstCall.audioPathId;
export const selectTransferInfoData = (state: RootState) => state.callState.firstCall.transferInfoData;
export const selectWrittenInfo = (state: RootState) => state.callState.firstCall.writtenInfo;
export const selectIsDeskPhone = (state: RootState) => state.callState.firstCall.isDeskPhone;
export const selectFirstCallId = (state: RootState) => selectFirstCaller(state).callId;
export const selectFirstCallQueueName = (state: RootState) => selectFirstCaller(state).queue;
export const selectIsFirstCallRecording = (state: RootState) => state.callState.firstCall.isRecording.value;
export const selectWasBeingRecorded = (state: RootState) => state.callState.wasBeingRecorded;
export const selectRequestedCallId = (state: RootState) => state.callState.requestedCallId;
export const selectServerInitiatedCallers = (state: RootState) => state.callState.serverInitiatedCallers;
export const selectCallIncomingInMirrow = (state: RootState) => state.callState.callIncomingInMirrow;
export const selectSecondCallId = (state: RootState) => state.callState.secondCall.callId;
export const selectIsSecondCallOnHold = (state: RootState) => state.callState.secondCall.isOnHold.value;
/** Also one whose id the hubs have not told. */
export const selectHasSecondCall = ({ callState: { secondCall } }: RootState) =>
  !!secondCall.mode && secondCall.mode !== SecondCallMode.SecondCallCancelled;
/**
 * A queue found by the name the caller carries wins. The id that came with a server-initiated call
 * is used only when that search gives none.
 */
export const selectFirstCallQueueId = (state: RootState) =>
  selectQueueByName(state, selectFirstCallQueueName(state))?.id ?? selectServerInitiatedCallers(state)?.queueId;

/**
 * Builds a selector that is true while the first call's mode is one of those given. An undefined
 * mode matches none of them, so these selectors are false before a mode is set.
 */
const isInMode =
  (...modes: CallMode[]) =>
  (state: RootState) =>
    modes.some((mode) => mode === selectFirstCallMode(state));

/**
 * Ending already counts as over, so selectHasLiveCall turns false before the mode reaches Ended.
 */
const selectIsCallOver = isInMode(CallMode.Ending, CallMode.Ended);

/**
 * A caller id alone does not make a call live; it needs a mode as well.
 */
export const selectHasLiveCall = (state: RootState) => !!selectFirstCallMode(state) && !selectIsCallOver(state);
/**
 * Compares ids, so an end requested for a former call does not count for the present one. The
 * first test keeps two missing ids from matching.
 */
export const selectHasAgentEndedCall = ({ callState: { firstCall } }: RootState) =>
  !!firstCall.caller.callId && firstCall.endCall.value.callId === firstCall.caller.callId;
/** Nothing as soon as the call is ending. */
export const selectCallIdUntilEnd = (state: RootState) =>
  selectIsCallOver(state) ? undefined : selectFirstCallId(state);
export const selectIsUnansweredCall = (state: RootState) => isUnanswered(state.callState.firstCall);
export const selectIsIncomingCall = isInMode(...INCOMING_MODES);
/**
 * Ended is included, so the transcript can still be shown after the call, until removeCaller
 * clears the mode.
 */
export const selectCanShowTranscript = isInMode(CallMode.Ended, CallMode.Active, CallMode.OnHold);
export const selectIsConferenceDialling = isInMode(CallMode.ConferenceDialling);
export const selectIsTransferSelecting = isInMode(CallMode.TransferSelecting);
export const selectIsStartingConference = isInMode(CallMode.StartingConference);
export const selectIsConferenceSelecting = isInMode(CallMode.ConferenceSelecting);

/** A callback whose details failed or name no kind has no mode, and so no card or bar, until it is picked up. */
export function selectIsCallWithoutMode(state: RootState): boolean {
  // While the details are loading the kind may still arrive, so the answer is false until the
  // request is over.
  const { isLoading, value } = state.outbound.serverInitiatedDialoutInfo;
  return !!selectFirstCallId(state) && !selectFirstCallMode(state) && !isLoading && !value?.type;
}

export const selectIsInsightsEnabled = (state: RootState) => state.callState.agentAssistInfo.insightsEnabled;
export const selectAgentAssistBotId = (state: RootState) => state.callState.agentAssistInfo.botId;
export const selectIsAgentAssistInsights = (state: RootState) =>
  state.callState.agentAssistInfo.isEnabled && selectIsInsightsEnabled(state);
/**
 * Either insights or a bot is enough here. Enabled with a bot "b1" but without insights, this is
 * true while selectIsAgentAssistInsights is false.
 */
export const selectIsAgentAssistEnabled = (state: RootState) =>
  state.callState.agentAssistInfo.isEnabled && (selectIsInsightsEnabled(state) || !!selectAgentAssistBotId(state));
