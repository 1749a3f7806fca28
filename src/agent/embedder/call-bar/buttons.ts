/*
 * Works out from the values of a call which buttons the bar offers and what a press on each one
 * raises. Nothing here draws or keeps state: the bar asks for the tools and the steps whenever it
 * renders an answered call, and gets plain descriptions back. A button that can't be used is still
 * returned, but without its press, which the bar shows as disabled. The test for a second party is
 * shared with the bar, so that both agree on when there are two.
 */
import type { StrellIconType } from '#kit/react/icon';
import type { CallBarValues, RaiseCallBarEvent } from '../../host';
import { CallMode, SecondCallMode } from '../../model';
import type { CallBarText } from './call-bar.strings';

export interface BarButton {
  text: CallBarText;
  /** Missing while the button can't be used. */
  press?: () => void;
}

export interface Tool extends BarButton {
  icon: StrellIconType;
  isOn?: boolean;
}

const { Active, OnConference, StartingConference, ConferenceSelecting, ConferenceDialling } = CallMode;
const { TransferSelecting, TransferDialling } = CallMode;

const when = (isPossible: boolean, press: () => void) => (isPossible ? press : undefined);

/**
 * The second party counts from the moment it is dialled, not only once it has answered. In these
 * two modes nothing but a cancelled second call takes it away, so a missing secondCallMode counts
 * as present.
 */
export const hasSecondParty = ({ mode, secondCallMode }: CallBarValues) =>
  (mode === TransferDialling || mode === ConferenceDialling) && secondCallMode !== SecondCallMode.SecondCallCancelled;

function holdTool(call: CallBarValues, raise: RaiseCallBarEvent): Tool {
  const { isOnHold, isHoldProcessing, secondCallId } = call;
  if (!hasSecondParty(call)) {
    const press = when(!isHoldProcessing, () => raise('toggleHold', !isOnHold));
    return { text: 'hold', icon: 'ic-pause-18', isOn: isOnHold, press };
  }
  // Names the party the agent talks to now, which is the one to be put on hold. With 'second'
  // talking, the press raises { callId: 'second', isOnHold: true }; with the second call on hold,
  // it names the first caller instead.
  const callId = call.isSecondCallOnHold ? call.caller.callId : secondCallId;
  const canSwap = call.isDualCallWieldingEnabled && call.isSecondCallAnswered && !isHoldProcessing;
  const press = callId ? when(canSwap, () => raise('toggleHold', { callId, isOnHold: true })) : undefined;
  return { text: 'swap', icon: 'ic-swap-18', press };
}

/**
 * From a plain call or a conference the press starts an addition and passes on the mode it came
 * from. While somebody is already being chosen it only asks for the focus, and in other modes it
 * is missing.
 */
function addToCall({ mode }: CallBarValues, raise: RaiseCallBarEvent) {
  if (mode === Active || mode === OnConference) return () => raise('enterConferenceMode', mode);
  return when(mode === StartingConference || mode === ConferenceSelecting, () => raise('focusOnAddToConference'));
}

/** The round of tools of an answered call. Each keeps its place, whether it can be used or not. */
export function toolsOf(call: CallBarValues, raise: RaiseCallBarEvent): Tool[] {
  const { mode, isMuted, isRecording } = call;
  // Three participants make a conference in any mode. Outside OnConference the attendees button
  // then takes the place of the transfer but can't be pressed.
  const isConference = mode === OnConference || call.conferenceParticipants > 2;
  const record: Tool = {
    text: 'record',
    icon: 'ic-record-18',
    isOn: isRecording,
    // A resumed call is recorded as it was before.
    press: when(!call.isOnHold && !call.isHoldProcessing, () => raise('toggleRecord', !isRecording)),
  };
  return [
    {
      text: 'mute',
      icon: isMuted ? 'ic-microphone-off-18' : 'ic-microphone-18',
      isOn: isMuted,
      press: when(!call.isMuteProcessing, () => raise('toggleMute', !isMuted)),
    },
    holdTool(call, raise),
    ...(call.isCallRecordingEnabled ? [record] : []),
    isConference
      ? {
          text: 'attendees',
          icon: 'ic-user-group-18',
          press: when(mode === OnConference, () => raise('manageAttendees')),
        }
      : {
          text: 'transfer',
          icon: 'ic-call-forward-18',
          press: when(mode === Active, () => raise('enterTransferMode')),
        },
    { text: 'addToCall', icon: 'ic-user-add-18', press: addToCall(call, raise) },
  ];
}

/** The ways out of a transfer or an addition to the call that is under way: back, and onwards. */
export function stepsOf(call: CallBarValues, raise: RaiseCallBarEvent): BarButton[] {
  // Going onwards needs all that going back needs, and an answer from the second party too. Once
  // the step is completing, both are off.
  const canGoBack = hasSecondParty(call) && !call.isCompleting;
  const canGoOn = canGoBack && call.isSecondCallAnswered;
  switch (call.mode) {
    case TransferSelecting:
      return [{ text: 'cancel', press: when(!call.isCompleting, () => raise('exitTransferMode')) }];
    case StartingConference:
    case ConferenceSelecting:
      return [{ text: 'cancel', press: () => raise('exitConferenceMode') }];
    case TransferDialling:
      return [
        { text: 'endSecond', press: when(canGoBack, () => raise('cancelWarmTransfer')) },
        { text: 'complete', press: when(canGoOn, () => raise('completeWarmTransfer')) },
      ];
    case ConferenceDialling:
      return [
        { text: 'endSecond', press: when(canGoBack, () => raise('cancelAddingMemberToConferenceCall')) },
        { text: 'join', press: when(canGoOn, () => raise('completeConference')) },
      ];
    default:
      return [];
  }
}
