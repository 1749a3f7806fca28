/*
 * Tells the agent through the host about a chat, or about a line in it. A message notice is a chat
 * notice with the text and the sender's display name added, so both follow the same rule on when
 * to stay silent.
 */
import { select } from 'typed-redux-saga';
import { notifyChatMessage } from '../../../host';
import { type chatsActions, getStore, selectAppMode, selectChat, selectParticipantDisplayName } from '../../../state';
import { showChat } from '../show-chat';

export function* notifyOfChat(chatId: string, text?: string, sender?: string) {
  const chat = yield* select(selectChat, chatId);
  const { value: details, isInError } = chat?.contactDetails ?? {};
  // The first notice names the customer, or says at least that somebody waits.
  if (!chat || !(details || isInError)) return;
  void notifyChatMessage({
    mode: yield* select(selectAppMode),
    chatId,
    displayName: details?.displayName,
    userId: details?.userId ?? chat.chatContent.name,
    queue: chat.chatContent.queue,
    text,
    sender,
    // The notice can outlive its chat, so this is asked of a later state and not of the chat read
    // above.
    isCurrent: (state) => !!selectChat(state, chatId),
    clickHandler() {
      const store = getStore();
      if (store) showChat(store, chatId);
    },
  });
}

export function* notifyOfMessage({
  payload: { chatId, message },
}: ReturnType<typeof chatsActions.messageReceivedToChat>) {
  yield* notifyOfChat(chatId, message.content, yield* select(selectParticipantDisplayName, chatId, message.sender));
}
