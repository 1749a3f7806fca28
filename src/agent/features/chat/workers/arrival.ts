/*
 * Does what is due when a chat comes in: makes the agent busy, loads what belongs to the chat and
 * starts its clock. The loads run side by side, but history waits for the contact details, because
 * these tell whether it is a chat or an SMS. Requests that are worth repeating go through load,
 * which gives up when the chat is no longer open; the others are tried once and only log a
 * failure. Results reach the rest of the program as actions.
 */
import type { PayloadAction } from '@reduxjs/toolkit';
import { call, delay, put, select, take } from 'typed-redux-saga';
import { ChatSessionApi, sendUntilTaken } from '../../../backend';
import { navigateTo, openScreenPop } from '../../../host';
import {
  AgentAvailability,
  AgentRoute,
  AgentStatusPresets,
  appLogger,
  type ChatContent,
  type ChatMessageItem,
  ChatType,
  requireSessionId,
  SignalRConnectionStatus,
} from '../../../model';
import {
  chatsActions as actions,
  agentStatusActions,
  makeAgentStatusPayload,
  selectAgentInfo,
  selectChat,
  selectChatMessages,
  selectCurrentAvailability,
  selectHasChats,
  selectIsChatEnabled,
  selectPreDefinedMessagesForQueue,
  selectSignalRStatus,
  signalRStatusActions,
} from '../../../state';
import { fetchHistory, linesWithout } from './history';
import { notifyOfChat } from './notices';
import { isOpen } from './participants';

type ChatAdded = PayloadAction<ChatContent>;
type DetailsLoaded = ReturnType<typeof actions.setContactDetailsSucceeded>;

export function* switchToBusyChatting() {
  // Only an available agent is moved. Setting the status below starts returnToOpenChats, which
  // comes back here, and this check ends that round once the agent is busy.
  const isAvailable = (yield* select(selectCurrentAvailability)) === AgentAvailability.Available;
  // A late line of the chat that was just closed must not make the agent busy with nothing.
  if (!isAvailable || !(yield* select(selectIsChatEnabled)) || !(yield* select(selectHasChats))) return;
  yield* call(navigateTo, AgentRoute.ChatView);
  yield* put(agentStatusActions.setAgentStatus(makeAgentStatusPayload(AgentStatusPresets.BUSY_CHATTING, true)));
}

/** A chat can come while the agent turns to something else. Nothing else would lead to it before its next line. */
export function* returnToOpenChats() {
  // What was closed first leads to the dashboard.
  yield* delay(0);
  // The conditions are read from the store after the pause, so a chat closed in the meantime no
  // longer counts.
  yield* call(switchToBusyChatting);
}

/**
 * Until the backend answers or refuses, or the chat is gone. Each chat has details, but a backend may have no chatbot,
 * or nothing earlier, and fail for ever. Only the first failure is told.
 */
function* load(
  chatId: string,
  [logContext, worker]: ['Chat Details' | 'Chat Message', string],
  request: () => unknown,
  { attempts = 8, onFailure }: { attempts?: number; onFailure?: () => Generator } = {},
) {
  // Counted for one call of load, so each chat and each kind of data has its own allowance.
  let failures = 0;
  yield* sendUntilTaken(request, {
    *isWanted() {
      // With the default of 8, the eighth failure makes this false and ends the attempts. An
      // infinite number leaves the open chat as the only limit.
      return failures < attempts && (yield* isOpen(chatId));
    },
    *onFailure(error) {
      // The count must rise before the return, or later failures would not use up the attempts.
      if (++failures > 1) return;
      appLogger.error({ logContext, message: `Error in ${worker}`, contents: error });
      if (onFailure) yield* onFailure();
    },
  });
}

export function* fetchChatContactDetails({ payload: { id } }: ChatAdded) {
  // Keeps the agent from getting two notices of one chat when the details come after a failed try.
  let isAnnounced = false;
  function* request() {
    // The session id is asked for within the request, so a repeated try uses the one that holds by
    // then.
    const details = yield* call(ChatSessionApi.getChatCollectedUserInfo, id, requireSessionId());
    yield* put(actions.setContactDetailsSucceeded({ id, details }));
    if (!isAnnounced) yield* notifyOfChat(id, details?.inquiry);
  }
  yield* load(id, ['Chat Details', 'fetchChatContactDetails'], request, {
    attempts: Number.POSITIVE_INFINITY,
    // The agent hears of the chat at the first failure, without the inquiry, instead of waiting
    // for details that may take long. The tries go on, and a later success still stores the
    // details.
    *onFailure() {
      yield* put(actions.setContactDetailsFailed(id));
      yield* notifyOfChat(id);
      isAnnounced = true;
    },
  });
}

export function* getPreDefinedMessages({ payload: { id, queue = '' } }: ChatAdded) {
  try {
    // The messages are kept by queue, so a second chat of the same queue needs no request. An
    // empty answer is not remembered as such, and the next chat asks again.
    if ((yield* select(selectPreDefinedMessagesForQueue, queue)).length > 0) return;
    const messagesData = yield* call(ChatSessionApi.getPreDefinedMessages, id, requireSessionId());
    yield* put(actions.setPreDefinedMessages({ queue, messagesData }));
  } catch (error) {
    appLogger.error({ logContext: 'Chat Message', message: 'Error in getPreDefinedMessages', contents: error });
  }
}

/**
 * The answer goes through the store, and the success action then makes showScreenPop open it.
 */
export function* fetchScreenPopuInfo({ payload: { id: chatId } }: ChatAdded) {
  try {
    const screenPop = yield* call(ChatSessionApi.getScreenPopInfo, chatId, requireSessionId());
    yield* put(actions.setScreenPopSucceeded({ chatId, screenPop }));
  } catch (error) {
    appLogger.error({ logContext: 'Chat Details', message: 'Error in fetchScreenPopuInfo', contents: error });
  }
}

export function showScreenPop({ payload: { screenPop } }: ReturnType<typeof actions.setScreenPopSucceeded>): void {
  if (screenPop) openScreenPop(screenPop, 'Chat Details');
}

export function* getChatContext({ payload: { id: chatId } }: ChatAdded) {
  yield* load(chatId, ['Chat Message', 'getChatContext'], function* () {
    const context = yield* call(ChatSessionApi.getExternalChatSessionContext, requireSessionId(), chatId);
    yield* put(actions.setExternalChatSessionContextToChat({ chatId, context }));
  });
}

/** What hubs that are cut have yet to tell will come as a message. */
function* fetchEarlierLines(chatId: string, fetch: () => Promise<ChatMessageItem[]>) {
  // A change of status need not be a connection, so the loop looks again after each one. A hub
  // that is already connected does not wait at all.
  while ((yield* select(selectSignalRStatus)).status !== SignalRConnectionStatus.connected)
    yield* take(signalRStatusActions.setSignalRStatus);
  const lines = yield* call(fetch);
  const { name } = yield* select(selectAgentInfo);
  // The messages are read after the fetch, so a line that came in while the request ran is
  // compared too and does not show twice.
  return linesWithout(yield* select(selectChatMessages, chatId), lines, name);
}

export function* getChatHistory({ payload: { id: chatId, details } }: DetailsLoaded) {
  // Missing details also end here, so nothing is fetched for a chat of unknown type.
  if (details?.chatType !== ChatType.Chat) return;
  yield* load(chatId, ['Chat Message', 'getChatHistory'], function* () {
    const messages = yield* fetchEarlierLines(chatId, () => fetchHistory(chatId));
    yield* put(actions.addChatHistoryToChat({ chatId, messages }));
  });
}

export function* getSmsHistory({ payload: { id: chatId, details } }: DetailsLoaded) {
  if (details?.chatType !== ChatType.SMS) return;
  yield* load(chatId, ['Chat Message', 'getSmsHistory'], function* () {
    // SMS history is asked for by phone number, not by chat id.
    const fetch = () => ChatSessionApi.getSmsHistory(requireSessionId(), details.phoneNumber ?? '');
    const messages = yield* fetchEarlierLines(chatId, fetch);
    yield* put(actions.addSmsHistoryToChat({ chatId, messages }));
  });
}

export function* startDuration({ payload: { id } }: ChatAdded) {
  yield* put(actions.updateChatDuration(id));
}

/**
 * Each run waits a second and puts the action that starts the next. The chain ends when the chat
 * is gone or the user has left. Putting updateChatDuration from elsewhere would start a second
 * chain beside it.
 */
export function* tickDuration({ payload: chatId }: PayloadAction<string>) {
  yield* delay(1000);
  const chat = yield* select(selectChat, chatId);
  if (chat && !chat.chatContent.userLeftTime) yield* put(actions.updateChatDuration(chatId));
}
