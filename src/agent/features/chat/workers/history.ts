import { ChatSessionApi } from '../../../backend';
import { addToDate, requireSessionId } from '../../../model';

/** The lines of a web chat that the backend keeps. */
export function fetchHistory(chatId: string) {
  const inDays = (days: number) => addToDate(new Date(), { hours: 24 * days }).toISOString();
  return ChatSessionApi.getChatHistory(requireSessionId(), chatId, inDays(-1), inDays(1));
}
