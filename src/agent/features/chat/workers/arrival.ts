import type { PayloadAction } from '@reduxjs/toolkit';
import { call, delay, put, select } from 'typed-redux-saga';
import { ChatSessionApi } from '../../../backend';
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
} from '../../../state';
import { fetchHistory, linesWithout } from './history';
import { notifyOfChat } from './notices';

type ChatAdded = PayloadAction<ChatContent>;
type DetailsLoaded = ReturnType<typeof actions.setContactDetailsSucceeded>;

export function* switchToBusyChatting() {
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
  yield* call(switchToBusyChatting);
}

export function* fetchChatContactDetails({ payload: { id } }: ChatAdded) {
  try {
    const details = yield* call(ChatSessionApi.getChatCollectedUserInfo, id, requireSessionId());
    yield* put(actions.setContactDetailsSucceeded({ id, details }));
    yield* notifyOfChat(id, details?.inquiry);
  } catch (error) {
    appLogger.error({ logContext: 'Chat Details', message: 'Error in fetchChatContactDetails', contents: error });
    yield* put(actions.setContactDetailsFailed(id));
    yield* notifyOfChat(id);
  }
}

export function* getPreDefinedMessages({ payload: { id, queue = '' } }: ChatAdded) {
  try {
    if ((yield* select(selectPreDefinedMessagesForQueue, queue)).length > 0) return;
    const messagesData = yield* call(ChatSessionApi.getPreDefinedMessages, id, requireSessionId());
    yield* put(actions.setPreDefinedMessages({ queue, messagesData }));
  } catch (error) {
    appLogger.error({ logContext: 'Chat Message', message: 'Error in getPreDefinedMessages', contents: error });
  }
}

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
  try {
    const context = yield* call(ChatSessionApi.getExternalChatSessionContext, requireSessionId(), chatId);
    yield* put(actions.setExternalChatSessionContextToChat({ chatId, context }));
  } catch (error) {
    appLogger.error({ logContext: 'Chat Message', message: 'Error in getChatContext', contents: error });
  }
}

function* withoutLiveLines(chatId: string, lines: ChatMessageItem[]) {
  const { name } = yield* select(selectAgentInfo);
  return linesWithout(yield* select(selectChatMessages, chatId), lines, name);
}

export function* getChatHistory({ payload: { id: chatId, details } }: DetailsLoaded) {
  if (details?.chatType !== ChatType.Chat) return;
  try {
    const lines = yield* call(fetchHistory, chatId);
    const messages = yield* withoutLiveLines(chatId, lines);
    yield* put(actions.addChatHistoryToChat({ chatId, messages }));
  } catch (error) {
    appLogger.error({ logContext: 'Chat Message', message: 'Error in getChatHistory', contents: error });
  }
}

export function* getSmsHistory({ payload: { id: chatId, details } }: DetailsLoaded) {
  if (details?.chatType !== ChatType.SMS) return;
  try {
    const lines = yield* call(ChatSessionApi.getSmsHistory, requireSessionId(), details.phoneNumber ?? '');
    const messages = yield* withoutLiveLines(chatId, lines);
    yield* put(actions.addSmsHistoryToChat({ chatId, messages }));
  } catch (error) {
    appLogger.error({ logContext: 'Chat Message', message: 'Error in getSmsHistory', contents: error });
  }
}

export function* startDuration({ payload: { id } }: ChatAdded) {
  yield* put(actions.updateChatDuration(id));
}

export function* tickDuration({ payload: chatId }: PayloadAction<string>) {
  yield* delay(1000);
  const chat = yield* select(selectChat, chatId);
  if (chat && !chat.chatContent.userLeftTime) yield* put(actions.updateChatDuration(chatId));
}
