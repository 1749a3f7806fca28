import { all, call, delay, put, select } from 'typed-redux-saga';
import { ChatSessionApi, ErrorResponse, sendUntilTaken } from '../../../backend';
import {
  AgentStatus,
  appLogger,
  BackendErrorCode,
  type ChatMessageItem,
  ChatType,
  requireSessionId,
} from '../../../model';
import {
  chatsActions as actions,
  agentStatusActions,
  availablePayload,
  selectAgentInfo,
  selectChat,
  selectChats,
  selectCurrentStatus,
  selectIsMultichatEnabled,
} from '../../../state';
import { fetchHistory, linesWithout } from './history';

const offerMs = 2000;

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

/** Gives false when the backend does not count the chat as this agent's. */
function* loadMissed(chatId: string) {
  let isUnknown = false;
  const untilClosed = {
    *isWanted() {
      return !!(yield* select(selectChat, chatId));
    },
    onFailure(error: unknown) {
      appLogger.error({ logContext: 'Chat Message', message: 'Error in catchUpWithChat', contents: error });
      isUnknown = error instanceof ErrorResponse && error.code === BackendErrorCode.RECORD_NOT_FOUND;
    },
  };
  const isHeld = yield* sendUntilTaken(() => addMissingLines(chatId), untilClosed);
  if (isHeld) yield* sendUntilTaken(() => noteWhoLeft(chatId), untilClosed);
  return !isUnknown;
}

function* catchUpWithChat(chatId: string) {
  if (yield* loadMissed(chatId)) return;
  // The agent's acknowledgement was lost. The backend offers the chat again, but only to who is available.
  const status = yield* select(selectCurrentStatus);
  const isChatting = status.status === AgentStatus.BusyChatting;
  // An open chat makes the agent busy again at once.
  if (isChatting) yield* put(agentStatusActions.setAgentStatus(availablePayload()));
  yield* delay(offerMs);
  if ((yield* loadMissed(chatId)) || !(yield* select(selectChat, chatId))) return;
  yield* put(actions.setEndChatNoRecordFound({ chatId, status: isChatting ? undefined : status }));
}

/** After a cut, nobody says again what was written meanwhile, and who has left. */
export function* catchUpWithChats() {
  const chats = yield* select(selectChats);
  yield* all(chats.map(({ chatContent }) => call(catchUpWithChat, chatContent.id)));
}
