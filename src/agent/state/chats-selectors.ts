/*
 * Reads chats out of the root state. The selectors that take a chat id go through selectChat, so
 * for an unknown or missing id they answer undefined, the shared empty list or a default, and
 * callers needn't check first. They are plain functions that hand out parts of the state, apart
 * from selectChatHistories, which builds an object and is memoized for that reason.
 */
import { createSelector } from '@reduxjs/toolkit';
import { findChat } from './chat-changes';
import { selectInitialClassificationSettings } from './classification';
import type { RootState } from './root';

type ChatId = string | undefined;

// One list for every empty answer, so that a view doesn't take it for a change.
const none: never[] = [];

export const selectChat = (state: RootState, chatId: ChatId) => findChat(state.chats, chatId);
export const selectChatClassification = (state: RootState, chatId: ChatId) => selectChat(state, chatId)?.classification;
export const selectChatContactDetails = (state: RootState, chatId: ChatId) =>
  selectChat(state, chatId)?.contactDetails.value;
export const selectChatDisplayName = (state: RootState, chatId: ChatId) =>
  selectChatContactDetails(state, chatId)?.displayName;
export const selectChatMessages = (state: RootState, chatId: ChatId) =>
  selectChat(state, chatId)?.chatContent.messages ?? none;
export const selectChatQueue = (state: RootState, chatId: ChatId) => selectChat(state, chatId)?.chatContent.queue;
export const selectChatUserLeftTime = (state: RootState, chatId: ChatId) =>
  selectChat(state, chatId)?.chatContent.userLeftTime;
export const selectChatActiveTab = (state: RootState, chatId: ChatId) =>
  selectChat(state, chatId)?.chatContent.activeTab;

/** Until the settings of the chat's queue are there, those of the account decide. */
export function selectIsChatClassificationEnabled(state: RootState, chatId: ChatId): boolean {
  const own = selectChatClassification(state, chatId)?.settings;
  // The two are not merged: a chat whose own mode is 'DISABLED' gives false whatever the account
  // says. With neither set of settings the mode is undefined, which counts as enabled.
  const settings = own ?? selectInitialClassificationSettings(state)?.chat;
  return settings?.mode !== 'DISABLED';
}

export function selectParticipantDisplayName(state: RootState, chatId: ChatId, userName: string | undefined) {
  return selectChat(state, chatId)?.participants?.find(({ username }) => username === userName)?.displayName;
}

export function selectIsMultiAgentChat(state: RootState, chatId: ChatId): boolean | undefined {
  const participants = selectChat(state, chatId)?.participants;
  // A customer and one agent make two, which gives false; a third participant gives true. The
  // answer stays undefined until the participants are known.
  return participants && participants.length > 2;
}

/**
 * Without the memo each call would return a new object and look like a change to a view. While the
 * chat's entry stays the same, repeated calls for it get the same object.
 */
export const selectChatHistories = createSelector([selectChat], (chat) => {
  if (!chat) return undefined;
  const { chatHistory, smsHistory } = chat.chatContent;
  const chatbotHistory = (chat.externalChatContext?.botEnabled && chat.externalChatContext.botMessageList) || none;
  // An empty list counts as no history, just like a missing one.
  const anyHistoryExists = [chatHistory, smsHistory, chatbotHistory].some((history) => history?.length);
  return { chatHistory, smsHistory, chatbotHistory, anyHistoryExists };
});

export const selectChats = (state: RootState) => state.chats.chats;
export const selectSelectedChatId = (state: RootState) => state.chats.selectedChatId;
export const selectHasChats = (state: RootState) => selectChats(state).length > 0;
/**
 * Counts chats, not messages: chats with 3, 0 and 1 unread messages give 2.
 */
export const selectUnreadChatCount = (state: RootState) =>
  selectChats(state).filter(({ chatContent }) => chatContent.unreadMessages).length;
export const selectNewChatsAllowed = (state: RootState) => state.chats.newChatsAllowed;
export const selectIsSettingConcurrentChats = (state: RootState) => state.chats.setConcurrentChatsInProgress;
export const selectPreDefinedMessagesForQueue = (state: RootState, queueName: string | undefined) =>
  state.chats.preDefinedMessages.find(({ queue }) => queue === queueName)?.messagesData ?? none;
