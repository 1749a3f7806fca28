import type { CallEvents } from './call-events';
import type { ChatEvents } from './chats';
import type { QueueType } from './directory';
import type { EmailAssignment } from './email';
import type { TranscriptionSummaryEvent } from './transcripts';

/** Follows a session's `signalRUrl`. */
export const hubPath = '/signalr';

/** As the server spells them. Clients compare hub and method names without regard to case. */
export const hubNames = ['AgentHub', 'QueueHub', 'ChatHub'] as const;
export type HubName = (typeof hubNames)[number];

/** An event of the server, and with `I` a call of the client: hub, method, arguments. */
export interface HubMessage {
  H: string;
  M: string;
  A: unknown[];
}

export const acknowledgementCodes = [
  'Success',
  'AgentNotReady',
  'SessionIsInvalid',
  'OperationAborted',
  'CallerHungUpOrInvalidCallId',
  'RecordNotFound',
  'FeatureNotImplemented',
] as const;
export type AcknowledgementCode = (typeof acknowledgementCodes)[number];

/** The second argument of the agent hub's `done`, after the session id. */
export interface Acknowledgement {
  ErrorCode: AcknowledgementCode;
  Message?: string;
}

export interface QueueStatusRecord {
  Id?: number;
  Name?: string;
  Type?: QueueType;
  /** How many wait. */
  Calls?: number;
  /** Of the one that waits longest: whole seconds, as decimal text. */
  WaitTime?: string;
  Agents?: number;
  Available?: number;
  /** Anything but "default" and "healthy" means that the queue exceeds its limits. */
  QueueStatus?: string;
}

/** The arguments of each event that a hub sends. */
export interface HubEvents {
  AgentHub: CallEvents & {
    TranscriptionSummaryResult: [result: TranscriptionSummaryEvent];
    NotifyEmailAssigment: [assignment: EmailAssignment];
    ChangeStatusRequest: [request: { Code: number }];
    /** The request's fields are separated by CR. Answered with `done`. */
    SendCustomRequest: [sessionId: string, request: string];
  };
  QueueHub: {
    sendQueueStatus: [queues?: QueueStatusRecord[]];
  };
  ChatHub: ChatEvents;
}
