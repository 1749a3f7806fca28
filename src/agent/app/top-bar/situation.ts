/*
 * Condenses the agent's status, the mode of the first call, the classification and the e-mail
 * steps into one flat record of flags. The simple flags are worked out first, and the broader ones
 * such as isOccupied are built from them before the record is returned. A new object is made on
 * each call, so a caller has to compare it field by field to notice that nothing has changed.
 */
import { AgentAvailability, AgentStatus, CallMode, INCOMING_MODES, MANUAL_SWITCH_STATUSES } from '../../model';
import {
  type RootState,
  selectClassification,
  selectConferenceParticipants,
  selectCurrentStatus,
  selectEmailForwarding,
  selectEmailReplying,
  selectFirstCallMode,
  selectSendToQueue,
  selectStartingNewEmail,
} from '../../state';

export type Situation = ReturnType<typeof selectSituation>;

/** What the agent is doing, as far as the top bar cares. Select it with `shallowEqual`. */
export function selectSituation(state: RootState) {
  const { status, availability } = selectCurrentStatus(state);
  const mode = selectFirstCallMode(state);

  const isAvailable = availability === AgentAvailability.Available;
  const isChatting = status === AgentStatus.BusyChatting;
  const isEmailing = status === AgentStatus.BusyOnEmail;
  const isDiallingOut = status === AgentStatus.BusyDialingOut;
  const isWrappingUp = status === AgentStatus.BusyWrappingUp;
  const isClassifying = Boolean(selectClassification(state).isActive.isActive);
  // An ended call still has a mode, so a mode that is set is not enough to mean a live call.
  const isLiveCall = Boolean(mode) && mode !== CallMode.Ended;
  const isMakingCall = mode === CallMode.Dialing;
  // Chatting is not counted here; hasLiveInteraction adds it, and canSwitch leaves it to the list
  // of statuses.
  const isOccupied = isClassifying || isWrappingUp || isLiveCall || isDiallingOut || isEmailing;
  // Available with Ringing makes this true and shows the call details, while isLiveCall makes
  // canSwitch false.
  const isOffered = isAvailable && INCOMING_MODES.some((incoming) => incoming === mode);

  return {
    isAvailable,
    isChatting,
    isEmailing,
    isDiallingOut,
    isClassifying,
    isMakingCall,
    isCallEnded: mode === CallMode.Ended,
    isTransferring: mode === CallMode.TransferSelecting,
    canViewAddToCall: mode === CallMode.StartingConference || mode === CallMode.ConferenceSelecting,
    canViewAttendees:
      mode === CallMode.ConferenceSelecting ||
      mode === CallMode.OnConference ||
      selectConferenceParticipants(state).length > 0,
    showCallDetails: isWrappingUp || status === AgentStatus.BusyOnCall || (isDiallingOut && isMakingCall) || isOffered,
    isWritingNewEmail: isEmailing && selectStartingNewEmail(state).isActive,
    isReplying: isEmailing && selectEmailReplying(state).isActive,
    isForwarding: isEmailing && selectEmailForwarding(state).isActive,
    isSendingToQueue: isEmailing && selectSendToQueue(state).sendingToQueue.isActive,
    canSwitch: MANUAL_SWITCH_STATUSES.includes(status) && !isOccupied,
    hasLiveInteraction: isOccupied || isChatting,
  };
}
