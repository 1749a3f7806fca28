/*
 * Wraps the chat endpoints and maps their answers to the shapes the client's model uses. Commands
 * go straight to callBackend, while the readers fill gaps such as missing names or texts. An empty
 * answer is an error for canned messages, history and participants, but a plain undefined for the
 * customer and the external context. Reading the participants is the one call that is repeated
 * after a failure.
 */
import { type BackendChatUser, chatEndpoints, type OutgoingMessageBody } from '#shared/contact-center/chats';
import {
  type CannedMessageGroup,
  type ChatContactDetails,
  type ChatMessageItem,
  type ChatParticipant,
  type ChatType,
  ConcurrentChats,
  cutLine,
  type ExternalChatContext,
  makeChatMessage,
} from '../model';
import { callBackend } from './call-backend';

/**
 * Counts the repeats after the first request, so at most four requests are sent.
 */
const participantsRetries = 3;
const participantsRetryMs = 5000;

/**
 * callBackend gives undefined for an empty answer; throwing here spares the callers from reading
 * members of nothing.
 */
function required<Answer>(answer: Answer | undefined): Answer {
  if (answer === undefined) throw new Error('The answer is empty');
  return answer;
}

function mapContactDetails(user: BackendChatUser): ChatContactDetails {
  const { firstName, lastName, userId, emailAddress, phoneNumber, ipAddress, queueId, interopTag, inquiry } = user;
  const { browserInfo, deviceInfo, deviceOsInfo } = user;
  // The trim removes the gap that a missing name leaves: no first name and 'Aalto' give 'Aalto',
  // and no names at all give an empty text.
  return {
    displayName: `${firstName ?? ''} ${lastName ?? ''}`.trim(),
    ...{ firstName, lastName, userId, emailAddress, phoneNumber, ipAddress, queueId, interopTag, inquiry },
    ...{ browserInfo, deviceInfo, deviceOsInfo },
    chatType: user.userAgentType as ChatType | undefined,
    extraFields: ([1, 2, 3] as const).flatMap((number) => {
      const name = user[`cf${number}Name`];
      const value = user[`cf${number}Value`];
      // A field needs both a name and a value that are text. An empty value is kept, null or a
      // missing one drops the field.
      return typeof name === 'string' && typeof value === 'string' ? { name, value } : [];
    }),
  };
}

function earlierMessage(content: string | undefined, timestamp: string, isAgent: boolean): ChatMessageItem {
  // The timestamp is spread after the new message, so the time from the archive wins over any that
  // makeChatMessage sets.
  return { ...makeChatMessage(isAgent ? 'sent' : 'received', content), timestamp };
}

async function requestParticipants(chatId: string, sessionId: string) {
  // The loop has no condition of its own: it ends by returning an answer or by throwing the last
  // error.
  for (let retry = 0; ; retry++) {
    try {
      // The await is needed: without it a rejected promise would leave the function without
      // reaching the catch.
      return await callBackend(chatEndpoints.participants, { chatId, sessionId });
    } catch (error) {
      // Tested before the wait, so the fourth failure is thrown at once. The waits come to at most
      // 3 × 5000 ms.
      if (retry === participantsRetries) throw error;
      await new Promise((resolve) => setTimeout(resolve, participantsRetryMs));
    }
  }
}

export const ChatSessionApi = {
  async getChatCollectedUserInfo(chatId: string, sessionId: string) {
    const user = await callBackend(chatEndpoints.customer, { chatId, sessionId });
    return user && mapContactDetails(user);
  },

  endChatSession: (chatId: string, sessionId: string, userName?: string, keepalive?: boolean) =>
    callBackend(chatEndpoints.end, { chatId, sessionId }, { query: { userName }, keepalive }),

  sendChatMessage: (chatId: string, sessionId: string, body: OutgoingMessageBody) =>
    callBackend(chatEndpoints.send, { chatId, sessionId }, { body }),

  setConcurrentChatSessions: (sessionId: string, concurrentChatSessions = ConcurrentChats.Allowed) =>
    callBackend(chatEndpoints.setConcurrent, { sessionId }, { body: { concurrentChatSessions } }),

  async getPreDefinedMessages(chatId: string, sessionId: string): Promise<CannedMessageGroup[]> {
    const { groups, messages } = required(await callBackend(chatEndpoints.cannedMessages, { chatId, sessionId }));
    // Messages are sorted once before they are grouped; filter keeps the order, so each group
    // comes out sorted. A message without a title is sorted and shown by its text.
    const byTitle = messages
      .map(({ groupId, messageTitle, messageText }) => ({
        groupId,
        messageTitle: messageTitle || messageText || '',
        messageText: messageText ?? '',
      }))
      .sort((a, b) => a.messageTitle.localeCompare(b.messageTitle));
    // Groups left without messages disappear, and a message whose groupId is in no listed group is
    // not returned.
    return groups
      .map(({ groupId, groupName }) => ({
        groupId,
        groupName: groupName ?? '',
        messages: byTitle.filter((message) => message.groupId === groupId),
      }))
      .filter((group) => group.messages.length > 0)
      .sort((a, b) => a.groupName.localeCompare(b.groupName));
  },

  async getChatHistory(sessionId: string, chatId: string, fromUtcDate: string, toUtcDate: string) {
    const history = await callBackend(
      chatEndpoints.history,
      { sessionId, chatId },
      { query: { fromUtcDate, toUtcDate } },
    );
    // A message counts as sent only if its sender is an AGENT; one without a sender becomes
    // received. The sender member is set after the spread, so a missing or empty username ends as
    // undefined.
    return required(history).archivedChatMessages.map(
      ({ content, creationDateUtc, messageType, sender }): ChatMessageItem => ({
        ...earlierMessage(content, creationDateUtc, sender?.participantType === 'AGENT'),
        sender: sender?.username || undefined,
        displayName: sender?.displayName,
        messageType,
      }),
    );
  },

  async getSmsHistory(sessionId: string, phoneNumber: string) {
    const history = await callBackend(chatEndpoints.smsHistory, { sessionId, phoneNumber });
    // The direction is the reverse of isIncoming, since earlierMessage asks whether the agent
    // wrote the message.
    return required(history).map((sms) => earlierMessage(sms.messageText, sms.deliveryDateUtc, !sms.isIncoming));
  },

  getScreenPopInfo: (chatId: string, sessionId: string) => callBackend(chatEndpoints.screenPop, { chatId, sessionId }),

  inviteAgentToChat: (chatId: string, sessionId: string, agentId: string) =>
    callBackend(chatEndpoints.invite, { chatId, sessionId, agentId }),

  async getChatParticipants(chatId: string, sessionId: string): Promise<ChatParticipant[]> {
    const { participants } = required(await requestParticipants(chatId, sessionId));
    // The backend's list has its active flag set here: whoever is listed starts as active,
    // whatever the row says.
    return participants.map((participant) => ({ ...participant, active: true }));
  },

  async getExternalChatSessionContext(sessionId: string, chatId: string): Promise<ExternalChatContext | undefined> {
    const context = await callBackend(chatEndpoints.context, { sessionId, chatId });
    // Having no context is a normal outcome here, so it is not passed to required.
    if (!context) return undefined;
    // Some members change their name on the way: userId is filled from userName and sessionId from
    // icrSessionId. A bot message without text becomes an empty line and keeps its place in the
    // talk.
    return {
      startDateTime: context.startDate,
      queuingDateTime: context.queuingDate,
      answerDateTime: context.answerDate,
      userId: context.userName,
      queueId: context.queueId,
      sessionId: context.icrSessionId,
      botEnabled: context.isBotEnabled,
      botMessageList: context.botMessageList?.map(({ senderType, textMessage, dateTime }) => ({
        type: senderType,
        message: cutLine(textMessage ?? ''),
        time: dateTime,
      })),
    };
  },
};
