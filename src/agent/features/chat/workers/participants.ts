/*
 * Keeps the participants of a chat in the store and turns invitations and leaves into lines of the
 * conversation. The list is fetched from the backend, also when a line comes from an unknown
 * sender, and a leave is judged by it: the customer's marks the chat, a colleague's adds a line. A
 * failed fetch is only logged, while a failed invitation shows a toast if the chat is still open.
 */
import { call, put, select } from 'typed-redux-saga';
import { ChatSessionApi, isRefusal, sendUntilTaken } from '../../../backend';
import { showToastMessage } from '../../../host';
import { appLogger, makeChatMessage, requireSessionId } from '../../../model';
import { chatsActions as actions, selectChat, selectIsMultichatEnabled } from '../../../state';

const logContext = 'Chat Details';

export function* isOpen(chatId: string) {
  return !!(yield* select(selectChat, chatId));
}

export function* fetchParticipantsForChat({ payload }: { payload: { id: string } | { chatId: string } }) {
  if (!(yield* select(selectIsMultichatEnabled))) return;
  const chatId = 'id' in payload ? payload.id : payload.chatId;
  try {
    const listed = yield* call(ChatSessionApi.getChatParticipants, chatId, requireSessionId());
    // An empty answer changes nothing: the participants already stored stay as they are.
    if (listed.length === 0) return;
    // The list can lag, and only the hub says that the customer has left. A colleague can at least be invited again.
    const known = (yield* select(selectChat, chatId))?.participants ?? [];
    // Someone who is both known and listed comes twice in the payload, the listed entry first.
    const unlisted = known.map((one) => ({ ...one, active: one.active && one.participantType === 'Visitor' }));
    yield* put(actions.addParticipantsInfoToChat({ chatId, participants: [...listed, ...unlisted] }));
  } catch (error) {
    appLogger.error({ logContext, message: 'Error in fetchParticipantsForChat', contents: error });
  }
}

/** Colleagues invite colleagues, and nobody tells this agent. The first line of a stranger does. */
export function* meetStranger({ payload: { chatId, message } }: ReturnType<typeof actions.messageReceivedToChat>) {
  const { sender } = message;
  const chat = yield* select(selectChat, chatId);
  const isKnown = chat?.participants?.some(
    ({ username, phoneNumber }) => sender === username || sender === phoneNumber,
  );
  // Reducers run before workers, so the line just received is counted already. One line means it
  // is the sender's first, and later ones fetch nothing.
  const lines = chat?.chatContent.messages.filter((line) => line.sender === sender);
  if (sender && !isKnown && lines?.length === 1) yield* fetchParticipantsForChat({ payload: { chatId } });
}

export function* handleLeave({ payload: { chatId, username } }: ReturnType<typeof actions.someoneLeftChat>) {
  const chat = yield* select(selectChat, chatId);
  if (!chat) return;
  const participant = chat.participants?.find((known) => known.username === username);
  // Who takes part may not be known yet, or not at all; a new chat begins with the customer alone.
  const isCustomer = participant
    ? participant.participantType === 'Visitor'
    : !chat.participants && chat.chatContent.isNewChat;
  // Without multichat, whoever leaves counts as the customer. With it, somebody missing from a
  // known list leaves no trace here.
  if (!(yield* select(selectIsMultichatEnabled)) || isCustomer) {
    yield* put(actions.customerLeftChat({ chatId }));
  } else if (participant?.participantType === 'Agent') {
    const message = makeChatMessage('agentLeft', participant.displayName);
    yield* put(actions.addServiceMessageToChat({ chatId, message }));
    yield* put(actions.agentLeftChat({ chatId, agentUsername: participant.username }));
  }
}

/** Whether only the answer was lost. Until that is known, neither line nor notice would be true. */
function* wasInvited(chatId: string, agentName: string) {
  let isPresent = false;
  function* look() {
    const participants = yield* call(ChatSessionApi.getChatParticipants, chatId, requireSessionId());
    // The match is by display name, not by the id that was invited.
    isPresent = participants.some((one) => one.participantType === 'Agent' && one.displayName === agentName);
  }
  // If the chat closes before a look succeeds, this stays false, and the caller then gives up
  // without a toast.
  yield* sendUntilTaken(look, { isWanted: () => isOpen(chatId) });
  return isPresent;
}

export function* inviteAgentToChat({ payload }: ReturnType<typeof actions.inviteAgentToChat>) {
  const { chatId, invitedAgentId, agentName } = payload;
  try {
    yield* call(ChatSessionApi.inviteAgentToChat, chatId, requireSessionId(), invitedAgentId);
  } catch (error) {
    appLogger.error({ logContext, message: 'Error in inviteAgentToChat', contents: error });
    // A refusal is a definite no. After another error the list of participants decides, and a
    // colleague found there makes the invitation a success.
    if (isRefusal(error) || !(yield* wasInvited(chatId, agentName))) {
      if (yield* isOpen(chatId)) yield* showToastMessage('invitationFailed', { type: 'red' });
      return;
    }
  }
  yield* put(actions.inviteAgentToChatFinished({ chatId, agentName }));
}

export function* noteInvitation({
  payload: { chatId, agentName },
}: ReturnType<typeof actions.inviteAgentToChatFinished>) {
  yield* put(actions.addServiceMessageToChat({ chatId, message: makeChatMessage('youInvitedAgent', agentName) }));
}
