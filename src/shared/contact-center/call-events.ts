export enum DialingState {
  Dialing = 1,
  Ringing = 2,
  Answered = 3,
  Ended = 4,
}

export enum DialingReason {
  Dialout = 1,
  Transfer = 5,
  ServerInitiatedDialout = 7,
  Conference = 9,
}

export interface DialingProgress {
  DialingState: DialingState;
  DialingReason: DialingReason;
  DstCallId: string;
}

export interface CallOffer {
  SessionId?: string;
  RequestId?: string;
  CallId: string;
  PhoneNumber?: string | null;
  /** The caller's name. */
  CallerId?: string | null;
  /** The caller's number. `null` when it is hidden. */
  ANI?: string | null;
  /** The number that was called. */
  DNIS?: string;
  /** The queue's name. */
  ServiceType?: string;
  IsInboundCall?: boolean;
  RecordConversation?: boolean;
  /** XML. Its attribute `crmShell` names a page to open. */
  ExtraInfo?: string;
  AgentAssistInfo?: { IsEnabled?: boolean; InsightsEnabled?: boolean; BotId?: string };
}

export interface Dialout {
  SessionId?: string;
  /** Serves as the call's id. */
  RequestId: string;
  Number?: string;
  AudioRecEnabled?: boolean;
}

export interface ServerInitiatedDialout extends Dialout {
  CallingNameLegA?: string | null;
  CallingNumberLegA?: string | null;
  QueueName?: string;
  QueueId?: number;
}

/** Whether an offered or dialled call was picked up. */
export interface CallOutcome {
  Success: boolean;
  ErrorText?: string;
}

/** The agent hub's events about calls. All but the first are answered with `done`. */
export interface CallEvents {
  OutboundDialingProgress: [progress: DialingProgress];
  beginCallTransfer: [offer: CallOffer];
  endCallTransfer: [outcome: CallOutcome];
  beginDialout: [dialout: Dialout];
  endDialout: [outcome: CallOutcome];
  beginServerInitiatedDialout: [dialout: ServerInitiatedDialout];
  endServerInitiatedDialout: [outcome: CallOutcome];
  endOfCall: [call: { CallId: string }];
}
