import { all, call, put, select } from 'typed-redux-saga';
import { ChatSessionApi, sendUntilTaken } from '../../../backend';
import { appLogger, type ChatMessageItem, ChatType, requireSessionId } from '../../../model';
import {
  chatsActions as actions,
  selectAgentInfo,
  selectChat,
  selectChats,
  selectIsMultichatEnabled,
} from '../../../state';
import { fetchHistory, linesWithout } from './history';

function* addMissingLines(chatId: string) {
  const details = (yield* select(selectChat, chatId))?.contactDetails.value;
  const isSms = details?.chatType === ChatType.SMS;
  const lines = isSms
    ? yield* call(ChatSessionApi.getSmsHistory, requireSessionId(), details.phoneNumber ?? '')
    : yield* call(fetchHistory, chatId);
  const { chatHistory, smsHistory, inquiryMessage, messages } = (yield* select(selectChat, chatId))?.chatContent ?? {};
  const earlier = isSms ? smsHistory : chatHistory;
  // The first load is yet to come.
  if (!earlier || !messages) return;

  const { name } = yield* select(selectAgentInfo);
  const known = [...earlier, ...(isSms && inquiryMessage ? [inquiryMessage] : []), ...messages];
  for (const { displayName: _, ...line } of linesWithout(known, lines, name)) {
    const isOwn = line.isAgent && (line.sender ?? name) === name;
    const message: ChatMessageItem = { ...line, deliveryType: 'received' };
    if (!isOwn) yield* put(actions.messageReceivedToChat({ chatId, message }));
  }
}

function* noteWhoLeft(chatId: string) {
  if (!(yield* select(selectIsMultichatEnabled))) return;
  const present = yield* call(ChatSessionApi.getChatParticipants, chatId, requireSessionId());
  const known = (yield* select(selectChat, chatId))?.participants ?? [];
  const missing = known.filter(({ username }) => !present.some((one) => one.username === username));
  for (const { username, active } of missing) {
    if (active) yield* put(actions.someoneLeftChat({ chatId, username }));
  }
  // Those who left are still named beside their lines.
  const participants = [...present, ...missing.map((one) => ({ ...one, active: false }))];
  yield* put(actions.addParticipantsInfoToChat({ chatId, participants }));
}

function* catchUpWithChat(chatId: string) {
  const untilClosed = {
    *isWanted() {
      return !!(yield* select(selectChat, chatId));
    },
    onFailure: (error: unknown) =>
      appLogger.error({ logContext: 'Chat Message', message: 'Error in catchUpWithChat', contents: error }),
  };
  yield* sendUntilTaken(() => addMissingLines(chatId), untilClosed);
  yield* sendUntilTaken(() => noteWhoLeft(chatId), untilClosed);
}

/** After a cut, nobody says again what was written meanwhile, and who has left. */
export function* catchUpWithChats() {
  const chats = yield* select(selectChats);
  yield* all(chats.map(({ chatContent }) => call(catchUpWithChat, chatContent.id)));
}
