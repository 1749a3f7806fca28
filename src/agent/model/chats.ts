/*
 * Describes a chat as the agent's screen holds it, and makes new messages for it. A ChatEntry ties
 * the conversation to its contact details, classification and participants; loading and error
 * flags sit beside the part they concern, so one part can fail without marking the others.
 * makeChatMessage() builds a message from a delivery type and a text: the text passes through
 * cutLine(), while the id and the time are made on the spot and don't come from the backend.
 */
import { newGuid } from '#shared/values/new-guid';
import type { ClassificationSet, DispositionData } from './classification';
import { localNowAsText } from './dates';

/**
 * The values are strings of digits, so the numbers 0 and 2 are not strictly equal to them.
 */
export enum ChatType {
  Chat = '0',
  SMS = '2',
}

/**
 * Unlike ChatType, these are numbers, and Allowed is below zero: a test for `> 0` fails for both,
 * so compare with the member itself.
 */
export enum ConcurrentChats {
  Allowed = -1,
  Stopped = 0,
}

export enum ChatTab {
  CONTENT = 'content',
  CLASSIFICATION = 'classification',
}

export type ServiceMessageKind = 'youWereAdded' | 'youInvitedAgent' | 'agentLeft' | 'chatWasRedirectedToQueue';
export type DeliveryType = 'sent' | 'received' | 'inquiry' | ServiceMessageKind;

export interface ChatQuote {
  content: string;
}

export interface ChatMessageItem {
  id: string;
  /** Of a service message: the name that goes into its text. */
  content: string;
  timestamp: string;
  deliveryType: DeliveryType;
  isAgent: boolean;
  sender?: string;
  displayName?: string;
  messageType?: string;
  quote?: ChatQuote;
  isLoading?: boolean;
  isError?: boolean;
  /** The last try got no answer, or a failure: the backend may have it all the same. */
  isUncertain?: boolean;
  hasBeenSeen?: boolean;
}

/**
 * Picked from ChatMessageItem, so a whole message can be assigned to it, and the field types can't
 * drift apart.
 */
export type LastMessage = Pick<
  ChatMessageItem,
  'content' | 'deliveryType' | 'timestamp' | 'isError' | 'sender' | 'displayName'
>;

export interface ChatContent {
  id: string;
  name?: string;
  queue?: string;
  chatStartTimestamp: string;
  isNewChat?: boolean;
  whisperMode: boolean;
  messages: ChatMessageItem[];
  unreadMessages: number;
  lastMessage?: LastMessage;
  /** The caret is where the agent has stopped writing. */
  composer: { userIsTyping: boolean; value?: string; caret?: number; quote?: ChatQuote };
  activeTab: ChatTab;
  invitation: { isLoading: boolean };
  agentIsTyping: { value: boolean; agentIsTypingRequested?: boolean; agentStoppedTypingRequested?: boolean };
  chatHistory?: ChatMessageItem[];
  smsHistory?: ChatMessageItem[];
  inquiryMessage?: ChatMessageItem;
  userLeftTime?: string;
  agentEnded?: boolean;
  screenPop?: string;
}

export interface ChatContactDetails {
  displayName?: string;
  firstName?: string;
  lastName?: string;
  userId?: string;
  emailAddress?: string;
  phoneNumber?: string;
  ipAddress?: string;
  queueId?: number;
  interopTag?: string;
  inquiry?: string;
  chatType?: ChatType;
  browserInfo?: string;
  deviceInfo?: string;
  deviceOsInfo?: string;
  extraFields?: { name: string; value: string }[];
}

export interface ChatParticipant {
  participantType: string;
  joinedDateUtc?: string;
  username: string;
  displayName?: string;
  phoneNumber?: string;
  active: boolean;
  isTyping?: boolean;
}

export interface BotMessage {
  type: string;
  message: string;
  time: string;
}

export interface ExternalChatContext {
  startDateTime?: string;
  queuingDateTime?: string;
  answerDateTime?: string;
  userId?: string;
  queueId?: number;
  sessionId?: string;
  botEnabled?: boolean;
  botMessageList?: BotMessage[];
}

export interface CannedMessageGroup {
  groupId: number;
  groupName: string;
  messages: { groupId: number; messageTitle: string; messageText: string }[];
}

export interface ChatEntry {
  chatContent: ChatContent;
  contactDetails: { isLoading: boolean; isInError: boolean; value?: ChatContactDetails };
  classification: {
    settings?: ClassificationSet;
    dispositionData: DispositionData;
    saveClassificationRequest: { isLoading: boolean; isInError: boolean };
  };
  participants?: ChatParticipant[];
  externalChatContext?: ExternalChatContext;
}

/**
 * Counted as `length` counts, in UTF-16 units. A line of exactly 100,000 stays whole; one of
 * 100,001 keeps its first 100,000 and gets "…". Cutting that result again gives the same text.
 */
const longestLine = 100_000;

/** A longer line would hold up the page for seconds. */
export const cutLine = (text: string) => (text.length > longestLine ? `${text.slice(0, longestLine)}…` : text);

/**
 * Null or undefined content becomes an empty text. The loading, error and uncertain flags stay
 * unset, so the message starts as neither pending nor failed.
 */
export function makeChatMessage(
  deliveryType: DeliveryType,
  content?: string | null,
  messageType?: string,
  sender?: string,
): ChatMessageItem {
  // 'received', 'inquiry' and the service kinds all give false.
  const isAgent = deliveryType === 'sent';
  const text = cutLine(content ?? '');
  return { id: newGuid(), timestamp: localNowAsText(), deliveryType, content: text, messageType, sender, isAgent };
}
