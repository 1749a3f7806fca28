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
  if (chat?.interaction.agent === session.agent) return chat;
  throw new BackendRefusal(404, BackendErrorCode.RECORD_NOT_FOUND, 'The agent has no such chat.');
}

const malformed = (message: string) => new BackendRefusal(400, BackendErrorCode.FORMAT_ERROR, message);

export const chatRoutes = sessionRoutes(chatEndpoints, {
  customer: (request) => chatOf(request).visit.form,
  screenPop: (request) => chatOf(request).visit.screenPop ?? '',
  send: (request) => chatOf(request).hear(request.body),

  cannedMessages(request) {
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
    const { visitor, colleagues } = chatOf(request);
    return { participants: [visitor, participantOf(request.session.agent), ...colleagues] };
  },

  invite(request) {
    const chat = chatOf(request);
    const colleague = request.center.agentOf(request.parameters.agentId);
    if (!colleague?.isPlayed || colleague.state.status === AgentStatus.BusyOnBreak)
      throw new BackendRefusal(409, BackendErrorCode.AGENT_NOT_READY, 'That agent takes no invitation now.');
    request.state.contactCenter.chatDesk.invite(chat, colleague);
  },

  history(request) {
    const { history } = chatOf(request);
    const from = Date.parse(request.query.fromUtcDate ?? '');
    const to = Date.parse(request.query.toUtcDate ?? '');
    if (!(from <= to)) throw malformed('fromUtcDate and toUtcDate must name a period.');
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

  smsHistory({ session, parameters: { phoneNumber } }) {
    const isKnown = [...session.agent.interactions].some(({ customer }) => customer.phoneNumber === phoneNumber);
    return isKnown ? earlierSms() : [];
  },

  setConcurrent: ({ state, session, body }) =>
    state.contactCenter.chatDesk.allowNewChats(session, body.concurrentChatSessions !== 0),
});
