import { ChatSessionApi } from '../../../backend';
import { addToDate, type ChatMessageItem, requireSessionId } from '../../../model';

/** The lines of a web chat that the backend keeps. */
export function fetchHistory(chatId: string) {
  const inDays = (days: number) => addToDate(new Date(), { hours: 24 * days }).toISOString();
  return ChatSessionApi.getChatHistory(requireSessionId(), chatId, inDays(-1), inDays(1));
}

/** The backend keeps no ids, so equal lines are counted. */
export function linesWithout(known: ChatMessageItem[], lines: ChatMessageItem[], ownName: string | undefined) {
  const speakerOf = ({ isAgent, sender = ownName }: ChatMessageItem) => (isAgent ? sender : 'customer');
  const rest = [...known];
  return lines.filter((line) => {
    const place = rest.findIndex((one) => one.content === line.content && speakerOf(one) === speakerOf(line));
    if (place >= 0) rest.splice(place, 1);
    return place < 0;
  });
}
