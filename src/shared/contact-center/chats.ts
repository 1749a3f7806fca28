import * as v from 'valibot';
import { answering, endpoint } from './endpoint';

/** The contents of the control messages that tell whether somebody types. */
export const typingSignals = { started: '<!C1!>', stopped: '<!C2!>' } as const;

/** A system message that begins so goes on with the text that could not be delivered. */
export const deliveryErrorPrefix = 'Delivery Error: ';

export interface ChatSessionRecord {
  Id: string;
  /** The customer's name. */
  ExtraInfo?: string;
  /** The queue's name. */
  ServiceType?: string;
  StartDateUTC: string;
}

export interface ChatMessageRecord {
  Content: string;
  MessageType: 'Normal' | 'Whisper' | 'System';
  Sender?: string;
  IsControlMessage?: boolean;
}

/** The first two are answered with `done`. */
export interface ChatEvents {
  OpenChatSession: [chat: ChatSessionRecord, isNew?: boolean];
  SendChatMessage: [chatId: string, message: ChatMessageRecord];
  SendUserLeftChatSession: [chatId: string, userName?: string];
}

/** What the customer entered before the chat, with up to three fields of the company's own. */
export interface BackendChatUser extends Partial<Record<`cf${1 | 2 | 3}${'Name' | 'Value'}`, string | null>> {
  firstName?: string;
  lastName?: string;
  userId?: string;
  emailAddress?: string;
  phoneNumber?: string;
  ipAddress?: string;
  queueId?: number;
  interopTag?: string;
  inquiry?: string;
  /** "0": web chat, "2": SMS. */
  userAgentType?: string;
  browserInfo?: string;
  deviceInfo?: string;
  deviceOsInfo?: string;
}

export interface BackendCannedMessages {
  groups: { groupId: number; groupName?: string }[];
  messages: { groupId: number; messageTitle?: string; messageText?: string }[];
}

export interface BackendArchivedMessage {
  content?: string;
  creationDateUtc: string;
  messageType?: string;
  sender?: { participantType: 'AGENT' | 'VISITOR'; username?: string; displayName?: string };
}

export interface BackendSms {
  messageText?: string;
  deliveryDateUtc: string;
  isIncoming: boolean;
}

export interface BackendChatParticipant {
  participantType: 'Agent' | 'Visitor';
  joinedDateUtc: string;
  username: string;
  displayName?: string;
  phoneNumber?: string;
}

export interface BackendChatContext {
  startDate?: string;
  queuingDate?: string;
  answerDate?: string;
  userName?: string;
  queueId?: number;
  icrSessionId?: string;
  isBotEnabled?: boolean;
  /** A picture has no text. */
  botMessageList?: { senderType: string; textMessage?: string; dateTime: string }[];
}

const outgoingMessage = v.object({
  content: v.pipe(v.string(), v.nonEmpty(), v.maxLength(1024)),
  type: v.picklist(['NORMAL', 'WHISPER', 'SYSTEM']),
  senderName: v.optional(v.string()),
});
export type OutgoingMessageBody = v.InferOutput<typeof outgoingMessage>;

const chat = '/api/chat/session/:chatId/:sessionId';

export const chatEndpoints = {
  customer: endpoint('GET', chat, { answer: answering<BackendChatUser>() }),
  end: endpoint('DELETE', chat),
  send: endpoint('POST', chat, { body: outgoingMessage }),
  cannedMessages: endpoint('GET', `${chat}/canned`, { answer: answering<BackendCannedMessages>() }),
  screenPop: endpoint('GET', `${chat}/popup`, { answer: answering<string>() }),
  invite: endpoint('POST', `${chat}/:agentId`),
  participants: endpoint('GET', `${chat}/participants`, {
    answer: answering<{ participants: BackendChatParticipant[] }>(),
  }),

  // These name the session first.
  history: endpoint('GET', '/api/chat/session/:sessionId/:chatId/history', {
    answer: answering<{ archivedChatMessages: BackendArchivedMessage[] }>(),
  }),
  context: endpoint('GET', '/api/chat/session/:sessionId/:chatId/context', { answer: answering<BackendChatContext>() }),
  smsHistory: endpoint('GET', '/api/chat/session/:sessionId/smsHistory/:phoneNumber', {
    answer: answering<BackendSms[]>(),
  }),
  setConcurrent: endpoint('POST', '/api/chat/sessions/:sessionId/concurrent', {
    body: v.object({ concurrentChatSessions: v.picklist([-1, 0]) }),
  }),
};
