/*
 * Sends the agent's lines and typing signals to the backend and records in the store how each line
 * went. Lines of one chat take turns: a line waits while an earlier one is loading, is posted, and
 * ends as succeeded or failed. If a request ends without an answer, the chat's history at the
 * backend is compared with the lines known to be taken, which shows whether the line got through.
 */
import type { PayloadAction } from '@reduxjs/toolkit';
import { call, delay, put, race, select, take } from 'typed-redux-saga';
import { type OutgoingMessageBody, typingSignals } from '#shared/contact-center/chats';
import { ChatSessionApi, ErrorResponse } from '../../../backend';
import { appLogger, type ChatMessageItem, requireSessionId } from '../../../model';
import {
  chatsActions as actions,
  type RootState,
  selectAgentInfo,
  selectChat,
  selectChatMessages,
} from '../../../state';
import { fetchHistory } from './history';

const logContext = 'Chat Message';
const typingPauseMs = 4000;
const longestTurnMs = 5000;

export const selectUnsentIds = (state: RootState, chatId: string) =>
  selectChatMessages(state, chatId).flatMap(({ id, isLoading }) => (isLoading ? id : []));

/** Requests can overtake each other. One that hangs holds up the next for a while only. */
function* waitForEarlierLines(chatId: string, ownId: string) {
  const isWaiting = (state: RootState) => {
    // Whichever comes first decides: a loading line means waiting, the own line means its turn has
    // come. If neither is found, the wait ends too.
    const first = selectChatMessages(state, chatId).find(({ id, isLoading }) => isLoading || id === ownId);
    return first !== undefined && first.id !== ownId;
  };
  while (yield* select(isWaiting)) {
    // The outcome of a line in another chat wakes this as well; the loop then looks again, and the
    // five seconds start anew.
    const { isOverdue } = yield* race({
      finished: take([actions.setSendingMessageSucceeded, actions.setSendingMessageFailed]),
      isOverdue: delay(longestTurnMs),
    });
    if (isOverdue) return;
  }
}

function* post(chatId: string, content: string, type: OutgoingMessageBody['type']) {
  const { name: senderName } = yield* select(selectAgentInfo);
  yield* call(ChatSessionApi.sendChatMessage, chatId, requireSessionId(), { content, type, senderName });
}

/** What the backend has taken for sure, delivered or not. */
export function selectTakenLines(state: RootState, chatId: string): ChatMessageItem[] {
  const { chatHistory = [], messages = [] } = selectChat(state, chatId)?.chatContent ?? {};
  return [...chatHistory, ...messages.filter(({ isLoading, isUncertain }) => !isLoading && !isUncertain)];
}

/** Whether only the answer was lost. The backend keeps no ids, so equal lines are counted. */
function* wasTaken(chatId: string, { content }: ChatMessageItem, taken: ChatMessageItem[]) {
  const { name } = yield* select(selectAgentInfo);
  // A line without a sender counts as the agent's own.
  const countIn = (lines: ChatMessageItem[]) =>
    lines.filter(({ deliveryType, sender = name, ...line }) => {
      return line.content === content && deliveryType === 'sent' && sender === name;
    }).length;
  try {
    // With one "Yes" known as taken and two in the history, the second one got through. One
    // against one means it did not.
    return countIn(yield* call(fetchHistory, chatId)) > countIn(taken);
  } catch (error) {
    // An error that the backend answers with counts as not taken. Without an answer nothing is
    // known, so the attempt fails instead of sending a possible second copy.
    if (error instanceof ErrorResponse) return false;
    throw new Error('Nobody knows whether the line was taken', { cause: error });
  }
}

/** Reaches the customer once, however often it is tried. */
export function* postLine(chatId: string, line: ChatMessageItem, taken: ChatMessageItem[]) {
  if (line.isUncertain && (yield* wasTaken(chatId, line, taken))) return;
  try {
    yield* post(chatId, line.content, line.messageType ? 'WHISPER' : 'NORMAL');
  } catch (error) {
    // An ErrorResponse is an answer, so nothing is looked up. Otherwise a line found in the
    // history counts as sent, and the error is dropped.
    if (error instanceof ErrorResponse || !(yield* wasTaken(chatId, line, taken))) throw error;
  }
}

export function* sendMessage({ payload: { chatId, message } }: ReturnType<typeof actions.sendMessageToChat>) {
  const sent = { chatId, messageId: message.id };
  try {
    // It is the stored message that whisper mode has marked.
    const stored = (yield* select(selectChat, chatId))?.chatContent.messages.findLast(({ id }) => id === message.id);
    yield* waitForEarlierLines(chatId, message.id);
    // The taken lines are read after the wait, so that an equal line which has just succeeded is
    // counted among them.
    yield* postLine(chatId, stored ?? message, yield* select(selectTakenLines, chatId));
    yield* put(actions.setSendingMessageSucceeded(sent));
  } catch (error) {
    appLogger.error({ logContext, message: 'Error in sendMessage', contents: error });
    yield* put(actions.setSendingMessageFailed(sent));
  }
}

function* signalTyping(chatId: string, isTyping: boolean) {
  try {
    yield* post(chatId, isTyping ? typingSignals.started : typingSignals.stopped, 'SYSTEM');
    return true;
  } catch (error) {
    appLogger.error({ logContext, message: 'Error sending agent is typing', contents: error });
    return false;
  }
}

export function* startTyping({ payload: chatId }: PayloadAction<string>) {
  const chat = yield* select(selectChat, chatId);
  if (!chat || chat.chatContent.agentIsTyping.value) return;
  // Noted before it is sent, so that the next key sends nothing.
  yield* put(actions.setAgentStartedTyping(chatId));
  // Taking the note back lets the next key try again.
  if (!(yield* signalTyping(chatId, true))) yield* put(actions.setAgentStoppedTyping(chatId));
}

export function* stopTypingAfterPause({ payload: chatId }: PayloadAction<string>) {
  yield* delay(typingPauseMs);
  yield* put(actions.sendAgentStoppedTypingRequested(chatId));
}

export function* stopTyping({ payload: chatId }: PayloadAction<string>) {
  // The note is cleared only after the signal has gone through. For a closed chat nothing is sent.
  if ((yield* select(selectChat, chatId)) && (yield* signalTyping(chatId, false)))
    yield* put(actions.setAgentStoppedTyping(chatId));
}
