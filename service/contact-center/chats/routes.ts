/*
 * Answers the agent client's requests about chats. Nearly every route first goes through chatOf,
 * which finds the chat and makes sure that it belongs to the agent of the session; the action is
 * then left to the chat, the chat desk or the center. Problems are thrown as backend refusals with
 * a status and an error code.
 */
import { AgentStatus } from '#shared/contact-center/agent-state';
import { chatEndpoints } from '#shared/contact-center/chats';
import { BackendErrorCode } from '#shared/contact-center/result-codes';
import type { State } from '../../state';
import type { Session } from '../center/session';
import { BackendRefusal, sessionRoutes } from '../proxy/route';
import { type Chat, participantOf, utcText } from './chat';
import { cannedMessages, earlierSms } from './first-data';

function chatOf({
  state,
  session,
  parameters,
}: {
  state: State;
  session: Session;
  parameters: { chatId: string };
}): Chat {
  const chat = state.contactCenter.chatDesk.find(parameters.chatId);
  // An unknown chat and one that no agent has both give undefined here, so they are refused just
  // like another agent's chat.
  if (chat?.interaction.agent === session.agent) return chat;
  throw new BackendRefusal(404, BackendErrorCode.RECORD_NOT_FOUND, 'The agent has no such chat.');
}

const malformed = (message: string) => new BackendRefusal(400, BackendErrorCode.FORMAT_ERROR, message);

export const chatRoutes = sessionRoutes(chatEndpoints, {
  customer: (request) => chatOf(request).visit.form,
  screenPop: (request) => chatOf(request).visit.screenPop ?? '',
  send: (request) => chatOf(request).hear(request.body),

  cannedMessages(request) {
    // Called only for its check; the messages are the same for every chat.
    chatOf(request);
    return cannedMessages;
  },

  end(request) {
    const chat = chatOf(request);
    if (!request.query.userName) throw malformed('userName is missing.');
    chat.endedBy = request.query.userName;
    request.center.end(chat.interaction);
  },

  participants(request) {
    // The requesting agent is not among the chat's colleagues and is added here. The visitor is
    // listed only until leaving.
    const { visitor, colleagues, hasCustomerLeft } = chatOf(request);
    const present = [participantOf(request.session.agent), ...colleagues];
    return { participants: hasCustomerLeft ? present : [visitor, ...present] };
  },

  invite(request) {
    const chat = chatOf(request);
    const colleague = request.center.agentOf(request.parameters.agentId);
    // Only a played agent can accept, as the desk speaks for the colleague. One on a break is
    // refused.
    if (!colleague?.isPlayed || colleague.state.status === AgentStatus.BusyOnBreak)
      throw new BackendRefusal(409, BackendErrorCode.AGENT_NOT_READY, 'That agent takes no invitation now.');
    request.state.contactCenter.chatDesk.invite(chat, colleague);
  },

  history(request) {
    const { history } = chatOf(request);
    const from = Date.parse(request.query.fromUtcDate ?? '');
    const to = Date.parse(request.query.toUtcDate ?? '');
    // A missing or unreadable date parses to NaN, and each comparison with NaN is false. Written
    // as from > to, the test would let it through, and utcText would throw on it.
    if (!(from <= to)) throw malformed('fromUtcDate and toUtcDate must name a period.');
    // Timestamps from utcText share one fixed format, so comparing them as text orders them by
    // time. Both ends belong to the period.
    const isInPeriod = (time: string) => time >= utcText(from) && time <= utcText(to);
    return { archivedChatMessages: history.filter(({ creationDateUtc }) => isInPeriod(creationDateUtc)) };
  },

  context(request) {
    const { id, interaction, visitor, visit } = chatOf(request);
    return {
      startDate: visitor.joinedDateUtc,
      queuingDate: utcText(interaction.queuedAt),
      answerDate: utcText(interaction.answeredAt),
      userName: visitor.username,
      queueId: interaction.queue?.id,
      icrSessionId: id,
      isBotEnabled: visit.botMessages !== undefined,
      botMessageList: visit.botMessages,
    };
  },

  smsHistory({ state, session, parameters: { phoneNumber } }) {
    // Several chats may have the same number; the latest one of this agent counts.
    const chat = state.contactCenter.chatDesk.chats.findLast(
      ({ interaction: { agent, customer } }) => agent === session.agent && customer.phoneNumber === phoneNumber,
    );
    // Without such a chat not even the earlier messages are given.
    if (!chat) return [];
    const recent = chat.history.map(({ content, creationDateUtc, sender }) => ({
      messageText: content,
      deliveryDateUtc: creationDateUtc,
      isIncoming: sender?.participantType === 'VISITOR',
    }));
    // The invented messages are days old, so they go before what was said in the chat.
    return [...earlierSms(), ...recent];
  },

  // Zero stops new chats; any other number allows them without setting a limit.
  setConcurrent: ({ state, session, body }) =>
    state.contactCenter.chatDesk.allowNewChats(session, body.concurrentChatSessions !== 0),
});
