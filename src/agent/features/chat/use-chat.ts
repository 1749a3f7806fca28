import type { ChatEntry } from '../../model';
import { selectChat, useAppSelector } from '../../state';

/** One value of a chat. The whole chat changes with every key that the agent types. */
export function useChat<Value>(chatId: string | undefined, read: (chat: ChatEntry) => Value): Value | undefined {
  return useAppSelector((state) => {
    const chat = selectChat(state, chatId);
    return chat && read(chat);
  });
}

/** The selection goes on naming the last chat after that has ended. */
export function useSelectedChatId(): string | undefined {
  return useAppSelector((state) => selectChat(state, state.chats.selectedChatId)?.chatContent.id);
}

export const customerNameOf = ({ contactDetails: { value }, chatContent }: ChatEntry) =>
  value?.displayName || value?.userId || chatContent.name || '';
