import type { PayloadAction } from '@reduxjs/toolkit';
import { call, put, select, take } from 'typed-redux-saga';
import { ChatSessionApi, ErrorResponse, isFinalRefusal, sendUntilTaken } from '../../../backend';
import { navigateTo, showToastMessage, withdrawToastMessage } from '../../../host';
import {
  AgentRoute,
  AgentStatusPresets,
  appLogger,
  BackendErrorCode,
  type ChatMessageItem,
  ConcurrentChats,
  requireSessionId,
} from '../../../model';
import {
  chatsActions as actions,
  agentStatusActions,
  type ChatEnding,
  selectAgentInfo,
  selectChat,
  selectChatMessages,
  selectHasChats,
  toAgentStatusPayload,
} from '../../../state';
import { postLine, selectTakenLines, selectUnsentIds } from './sending';

const logContext = 'Chat Management';

/** In a row they take over a minute, with the pauses between them. A quota by the minute is free again by then. */
const mostQuotaAnswers = 8;

const isUnknown = (error: unknown) =>
  error instanceof ErrorResponse && error.code === BackendErrorCode.RECORD_NOT_FOUND;

export function* endAfterClassification({ payload }: PayloadAction<ChatEnding>) {
  yield* put(actions.agentEndsChat(payload));
}

/** An agent who still has a chat at the backend gets no calls and no e-mails. What was said last goes first. */
function* endAgain(
  chatId: string,
  userName: string | undefined,
  lostLines: ChatMessageItem[],
  taken: ChatMessageItem[],
) {
  let quotaAnswers = 0;
  function* end() {
    for (let line = lostLines[0]; line; line = lostLines[0]) {
      try {
        yield* postLine(chatId, line, taken);
        taken.push(line);
        quotaAnswers = 0;
      } catch (error) {
        // Nobody will get a refused line. It must not keep the chat open.
        if (!isFinalRefusal(error)) {
          quotaAnswers = error instanceof ErrorResponse && error.status === 429 ? quotaAnswers + 1 : 0;
          // The service has answered other requests meanwhile.
          const hangsAlone = (error as Error).name === 'TimeoutError';
          if (quotaAnswers < mostQuotaAnswers && !hangsAlone) throw error;
          // The line is tried again when the end doesn't get through either.
          break;
        }
      }
      lostLines.shift();
    }
    try {
      yield* call(ChatSessionApi.endChatSession, chatId, requireSessionId(), userName);
    } catch (error) {
      // It has ended: the answer to an earlier try was lost.
      if (!isUnknown(error)) throw error;
    }
  }
  const isEnded = yield* sendUntilTaken(end, {
    failures: 1,
    // The backend may have offered it again, or a colleague has invited the agent into it.
    *isWanted() {
      return !(yield* select(selectChat, chatId));
    },
  });
  if (isEnded || (yield* select(selectChat, chatId))) yield* withdrawToastMessage('chatEndNotSaved');
}

export function* endChatSession({ payload }: PayloadAction<ChatEnding>) {
  const { chatId } = payload;
  const { name } = yield* select(selectAgentInfo);
  const unsentIds = payload.unsentIds ?? (yield* select(selectUnsentIds, chatId));
  let lostLines: ChatMessageItem[] = [];
  try {
    // After the end, the customer gets no line.
    while ((yield* select(selectUnsentIds, chatId)).length > 0)
      yield* take([actions.setSendingMessageSucceeded, actions.setSendingMessageFailed]);
    // Those that failed before the agent's eyes have been left so.
    lostLines = (yield* select(selectChatMessages, chatId)).filter(
      ({ id, deliveryType, isError, hasBeenSeen }) =>
        deliveryType === 'sent' && isError && (hasBeenSeen === false || unsentIds.includes(id)),
    );
    if (lostLines.length > 0) throw new Error('The last lines have not been sent');
    yield* call(ChatSessionApi.endChatSession, chatId, requireSessionId(), name);
    yield* put(actions.setEndChatSucceeded(payload));
  } catch (error) {
    appLogger.error({ logContext, message: 'Error in endChatSession', contents: error });
    if (isUnknown(error)) {
      yield* put(actions.setEndChatNoRecordFound(payload));
    } else {
      yield* showToastMessage('chatEndNotSaved', { type: 'red', ttl: 0 });
      const taken = yield* select(selectTakenLines, chatId);
      yield* put(actions.setEndChatFailed(payload));
      yield* endAgain(chatId, name, lostLines, taken);
    }
  }
}

export function* leaveAfterLastChat({ payload: { status = AgentStatusPresets.AVAILABLE } }: PayloadAction<ChatEnding>) {
  if (yield* select(selectHasChats)) return;
  yield* put(actions.setConcurrentChats());
  yield* call(navigateTo, AgentRoute.Statistics);
  // A chat that arrives just now keeps the agent chatting.
  if (yield* select(selectHasChats)) yield* call(navigateTo, AgentRoute.ChatView);
  else yield* put(agentStatusActions.setAgentStatus(toAgentStatusPayload(status)));
}

export function* setConcurrentChats({ payload: value }: PayloadAction<ConcurrentChats | undefined>) {
  const send = () => ChatSessionApi.setConcurrentChatSessions(requireSessionId(), value);
  const failure = value === ConcurrentChats.Stopped ? 'stopNewChatFailed' : 'allowNewChatFailed';
  try {
    yield* call(send);
  } catch (error) {
    appLogger.error({ logContext, message: 'Error in setConcurrentChats', contents: error });
    yield* showToastMessage(failure, { type: 'red' });
    yield* put(actions.setConcurrentChatsFailed());
    // After the last chat there is no button to allow new ones.
    if (value === ConcurrentChats.Stopped || !(yield* sendUntilTaken(send, { failures: 1 }))) return;
  }
  yield* withdrawToastMessage(failure);
  yield* put(actions.setConcurrentChatsSucceeded(value));
}
