/*
 * Brings open chats up to date after a gap in the connection. For each chat it fetches the lines
 * again, drops those already known and puts the rest through the action for live messages, so that
 * they set off the same workers. The participants are fetched afterwards.
 */
import { all, call, put, select } from 'typed-redux-saga';
import { ChatSessionApi, sendUntilTaken } from '../../../backend';
import { appLogger, type ChatMessageItem, ChatType, requireSessionId } from '../../../model';
import { chatsActions as actions, selectAgentInfo, selectChat, selectChats } from '../../../state';
import { fetchHistory, linesWithout } from './history';
import { fetchParticipantsForChat, isOpen } from './participants';

function* addMissingLines(chatId: string) {
  const details = (yield* select(selectChat, chatId))?.contactDetails.value;
  const isSms = details?.chatType === ChatType.SMS;
  const lines = isSms
    ? yield* call(ChatSessionApi.getSmsHistory, requireSessionId(), details.phoneNumber ?? '')
    : yield* call(fetchHistory, chatId);
  // Read again after the fetch, because lines may have arrived or the chat may have gone while it
  // ran. A chat that is gone gives an empty object and ends at the check below.
  const { chatHistory, smsHistory, inquiryMessage, messages } = (yield* select(selectChat, chatId))?.chatContent ?? {};
  const earlier = isSms ? smsHistory : chatHistory;
  // The first load is yet to come.
  if (!earlier || !messages) return;

  const { name } = yield* select(selectAgentInfo);
  const known = [...earlier, ...(isSms && inquiryMessage ? [inquiryMessage] : []), ...messages];
  for (const { displayName: _, ...line } of linesWithout(known, lines, name)) {
    // An agent's line without a sender counts as the agent's own. Own lines are skipped, as they
    // would otherwise come in as received.
    const isOwn = line.isAgent && (line.sender ?? name) === name;
    const message: ChatMessageItem = { ...line, deliveryType: 'received' };
    if (!isOwn) yield* put(actions.messageReceivedToChat({ chatId, message }));
  }
}

/** The backend may have nothing of an open chat yet, and may list somebody late. Neither says that anything has ended. */
export function* catchUpWithChat(chatId: string) {
  yield* sendUntilTaken(() => addMissingLines(chatId), {
    isWanted: () => isOpen(chatId),
    onFailure(error) {
      appLogger.error({ logContext: 'Chat Message', message: 'Error in catchUpWithChat', contents: error });
    },
  });
  yield* fetchParticipantsForChat({ payload: { chatId } });
}

/** After a cut, nobody says again what was written meanwhile. */
export function* catchUpWithChats() {
  const chats = yield* select(selectChats);
  // The chats run side by side, so one that keeps failing does not hold up the others.
  yield* all(chats.map(({ chatContent }) => call(catchUpWithChat, chatContent.id)));
}
