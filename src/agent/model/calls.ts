/**
 * Defines the vocabulary for calls: the modes a call can be in, named groups of those modes, and
 * the shapes and codes for callers, interactions and transfers. The groups overlap, so a mode can
 * belong to several at once: `TransferDialling` is in the transfer, dialling and call control
 * groups.
 */
export enum CallMode {
  Ringing = 'Ringing',
  Active = 'Active',
  TransferSelecting = 'TransferSelecting',
  TransferDialling = 'TransferDialling',
  TransferAnswered = 'TransferAnswered',
  StartingConference = 'StartingConference',
  ConferenceSelecting = 'ConferenceSelecting',
  ConferenceDialling = 'ConferenceDialling',
  ConferenceAnswered = 'ConferenceAnswered',
  OnConference = 'OnConference',
  Ending = 'Ending',
  Ended = 'Ended',
  Dialing = 'Dialing',
  IncomingCallback = 'IncomingCallback',
  IncomingScheduledCall = 'IncomingScheduledCall',
  OnHold = 'OnHold',
  DisabledCall = 'DisabledCall',
  IsOffline = 'IsOffline',
}

/**
 * Two of these values are the same strings as in `CallMode`, yet TypeScript does not accept a
 * member of one enum for the other.
 */
export enum SecondCallMode {
  TransferDialling = 'TransferDialling',
  SecondCallCancelled = 'SecondCallCancelled',
  ConferenceDialling = 'ConferenceDialling',
}

export enum ServerInitiatedCallType {
  ScheduledOutboundCall = 'ScheduledOutboundCall',
  CallbackCall = 'CallbackCall',
  Click2Dial = 'Click2Dial',
}

export const INCOMING_MODES: readonly CallMode[] = [
  CallMode.Ringing,
  CallMode.IncomingScheduledCall,
  CallMode.IncomingCallback,
];

export const CONFERENCE_MODES: readonly CallMode[] = [
  CallMode.StartingConference,
  CallMode.ConferenceSelecting,
  CallMode.ConferenceDialling,
  CallMode.OnConference,
];

export const TRANSFER_MODES: readonly CallMode[] = [CallMode.TransferSelecting, CallMode.TransferDialling];

/**
 * Covers the modes of both calls. The two `TransferDialling` members are equal at run time but
 * differ in type, as do the two for conferences, so each enum contributes its own.
 */
export const DIALLING_MODES: readonly (CallMode | SecondCallMode)[] = [
  CallMode.TransferDialling,
  CallMode.ConferenceDialling,
  SecondCallMode.SecondCallCancelled,
  SecondCallMode.TransferDialling,
  SecondCallMode.ConferenceDialling,
];

/**
 * Built from the two lists above, so a mode added to either of them counts here as well.
 */
export const CALL_CONTROL_MODES: readonly CallMode[] = [...CONFERENCE_MODES, ...TRANSFER_MODES, CallMode.Active];

export type CallDirection = 'inbound' | 'outbound';

export interface Caller {
  name?: string;
  number?: string;
  queue?: string;
  callId?: string;
  dnis?: string;
  extraInfo?: string;
}

/**
 * The numbers are written out, so adding a member does not shift the others. `Unknown` is 0 and
 * therefore falsy: compare with the member instead of testing for truth.
 */
export enum InteractionType {
  Unknown = 0,
  IncomingCall = 1,
  OutgoingCall = 2,
  IncomingChatSession = 3,
  IncomingEmail = 4,
  Voicemail = 5,
  OutgoingEmail = 6,
  VoiceRecording = 7,
  Callback = 8,
}

export enum TransferControlType {
  UNKNOWN = 0,
  SINGLE_LINE_TEXT_BOX = 1,
  MULTI_LINE_TEXT_BOX = 2,
  DROP_DOWN_LIST = 3,
}

/**
 * `DISABLED` is 0, so a truth test cannot tell it from a missing value.
 */
export enum TransferDataEntryMode {
  DISABLED = 0,
  OPTIONAL = 1,
  OPTIONAL_WITH_WARNINGS = 2,
  MANDATORY = 3,
}

export enum TransferStatusMode {
  Ignore = 0,
  Check = 1,
  CheckWithOverride = 2,
  Legacy = 3,
}
