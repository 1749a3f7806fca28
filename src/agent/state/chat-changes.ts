/*
 * Applies chat events to the chats state: selection, removal, messages, participants, typing,
 * contact details and running time. The functions write into the objects they are given, so these
 * have to be drafts or otherwise mutable. A line counts as seen while its chat is selected with
 * the content tab open, which also decides the unread count. The last message is a separate copy
 * for the preview, so whoever changes a message has to renew that copy too.
 */
import {
  type CannedMessageGroup,
  type ChatContactDetails,
  type ChatEntry,
  type ChatMessageItem,
  type ChatParticipant,
  ChatTab,
  ChatType,
  cutLine,
  fromUtcTimestamp,
  type LastMessage,
  localNowAsText,
} from '../model';
import { settled } from './requests';

export interface ChatsState {
  newChatsAllowed: boolean;
  setConcurrentChatsInProgress: boolean;
  chats: ChatEntry[];
  selectedChatId?: string;
  preDefinedMessages: { queue: string; messagesData: CannedMessageGroup[] }[];
  /** Durations in seconds. They lie apart from the chats, so that a tick changes no chat. */
  timers: { chatId: string; duration: number }[];
}

export const findChat = (state: ChatsState, chatId: string | undefined) =>
  state.chats.find(({ chatContent }) => chatContent.id === chatId);

const isSms = (chat: ChatEntry) => chat.contactDetails.value?.chatType === ChatType.SMS;

/** Whether the agent sees what is said in it. */
const isInView = (state: ChatsState, { chatContent }: ChatEntry) =>
  state.selectedChatId === chatContent.id && chatContent.activeTab === ChatTab.CONTENT;

export function previewOf({ content, deliveryType, timestamp, isError, sender }: ChatMessageItem): LastMessage {
  return { content, deliveryType, timestamp, isError, sender };
}

export function markMessagesSeen({ chatContent }: ChatEntry): void {
  for (const message of chatContent.messages) message.hasBeenSeen = true;
}

export function selectChatInState(state: ChatsState, chatId: string | undefined): void {
  // Selecting the same chat again changes nothing, not even its open tab or unread count.
  if (!chatId || chatId === state.selectedChatId) return;
  // The chat being left is found through selectedChatId, so this has to come before the id
  // changes. Its lines become seen only if they were on display.
  const left = findChat(state, state.selectedChatId);
  if (left?.chatContent.activeTab === ChatTab.CONTENT) markMessagesSeen(left);
  const chat = findChat(state, chatId);
  // An unknown id keeps the present selection.
  if (!chat) return;
  chat.chatContent.activeTab = ChatTab.CONTENT;
  chat.chatContent.unreadMessages = 0;
  state.selectedChatId = chatId;
}

export function removeChatFromState(state: ChatsState, chatId: string): void {
  state.chats = state.chats.filter(({ chatContent }) => chatContent.id !== chatId);
  // The timers lie apart from the chats and would otherwise stay behind.
  state.timers = state.timers.filter((timer) => timer.chatId !== chatId);
  // An end may be answered late, when the agent is already with somebody else.
  if (!findChat(state, state.selectedChatId)) selectChatInState(state, state.chats[0]?.chatContent.id);
}

export function receiveMessage(state: ChatsState, chat: ChatEntry, incoming: ChatMessageItem): void {
  const { chatContent } = chat;
  const [first] = chatContent.messages;
  // The customer's first SMS comes back as a message.
  if (isSms(chat) && chatContent.messages.length === 1 && !first?.isAgent && first?.content === incoming.content)
    return;

  // In an SMS chat the customer's number decides who is speaking and overrules the flag of the
  // message: a line marked as the agent's but sent from that number is stored as the customer's.
  const isFromCustomer = isSms(chat) && incoming.sender === chat.contactDetails.value?.phoneNumber;
  const hasBeenSeen = isInView(state, chat);
  const displayName = chat.participants?.find(({ username }) => username === incoming.sender)?.displayName;
  chatContent.messages.push({ ...incoming, isAgent: incoming.isAgent && !isFromCustomer, hasBeenSeen, displayName });
  // The preview gets the local time of arrival, while the stored message keeps its own timestamp.
  chatContent.lastMessage = { ...previewOf(incoming), timestamp: localNowAsText(), isError: false, displayName };
  if (!hasBeenSeen) chatContent.unreadMessages += 1;
}

export function finishSending(state: ChatsState, chat: ChatEntry, messageId: string, isError: boolean): void {
  const { chatContent } = chat;
  const message = chatContent.messages.find(({ id }) => id === messageId);
  // The chat may no longer hold the message, and then the preview is left alone too.
  if (!message) return;
  message.timestamp = localNowAsText();
  message.isLoading = false;
  message.isUncertain = isError;
  if (isError) {
    // Set on failure but not cleared on success, so an error that markUndelivered noted earlier
    // stays, and the preview below shows it.
    message.isError = true;
    message.hasBeenSeen = isInView(state, chat);
  }
  chatContent.lastMessage = { ...previewOf(message), isError: !!message.isError };
}

export function markUndelivered({ chatContent }: ChatEntry, text: string): void {
  // Only the text is known, so the latest match is taken and those already failed are skipped. If
  // "Hi" was sent twice, the first report marks the later one and a second report the earlier one.
  const message = chatContent.messages.findLast(
    ({ content, isError, deliveryType }) =>
      content === text && !isError && (deliveryType === 'sent' || deliveryType === 'received'),
  );
  if (!message) return;
  message.isLoading = false;
  message.isError = true;
  if (chatContent.lastMessage?.content === text) chatContent.lastMessage.isError = true;
}

export function storeParticipants(chat: ChatEntry, participants: ChatParticipant[]): void {
  const named = (name: string | undefined) => participants.find(({ username }) => username === name);
  // Keeps the first entry for each username: a, b, a becomes a, b.
  chat.participants = participants.filter((participant) => participant === named(participant.username));
  // Lines may have come before their senders were known.
  for (const message of chat.chatContent.messages) {
    const sender = named(message.sender);
    // Only agents are corrected; the lines of others and of unknown senders stay as they were
    // received.
    if (sender?.participantType !== 'Agent') continue;
    message.isAgent = true;
    message.displayName = sender.displayName;
  }
}

export function setTyping(
  { participants, chatContent }: ChatEntry,
  userName: string | undefined,
  isTyping: boolean,
): void {
  // With no participants known, the sign can only be kept for the chat as a whole.
  if (!participants?.length) {
    chatContent.composer.userIsTyping = isTyping;
    return;
  }
  for (const participant of participants) {
    const isVisitor = participant.participantType === 'Visitor';
    // With a name, only that participant changes; without one, all visitors do.
    if (userName ? participant.username !== userName : !isVisitor) continue;
    participant.isTyping = isTyping;
    // The composer's flag follows visitors alone, so another agent who types does not show up as
    // the customer.
    if (isVisitor) chatContent.composer.userIsTyping = isTyping;
  }
}

export function storeContactDetails(state: ChatsState, chat: ChatEntry, details: ChatContactDetails | undefined): void {
  const { chatContent } = chat;
  // Stored first, because isSms below reads the chat type from these details.
  chat.contactDetails = settled(details);
  // A chat out of view gets at least one unread line: 0 becomes 1, while 3 stays 3.
  if (!isInView(state, chat)) chatContent.unreadMessages ||= 1;

  const content = cutLine(details?.inquiry?.trim() ?? '');
  // Without a question there is no inquiry to show, and the SMS lines are not corrected either.
  if (!content) return;
  const inquiry: ChatMessageItem = {
    id: '',
    content,
    timestamp: fromUtcTimestamp(chatContent.chatStartTimestamp).toLocal().toISO() ?? '',
    deliveryType: 'inquiry',
    isAgent: false,
    hasBeenSeen: state.selectedChatId === chatContent.id,
  };
  chatContent.inquiryMessage = inquiry;
  const { messages } = chatContent;
  if (isSms(chat)) {
    // The question is kept as the inquiry, so the same text is taken out of the messages to avoid
    // showing it twice.
    if (messages[0]?.content === content) messages.shift();
    // Lines that came before the details could not be compared with the customer's number. Now
    // each line from another sender is counted as the agent's.
    for (const message of messages) message.isAgent = message.sender !== details?.phoneNumber;
  }
  // The details may come late, and the question is then no longer the latest line.
  if (chatContent.isNewChat && !(chatContent.lastMessage && messages.length)) chatContent.lastMessage = inquiry;
}

export function updateDuration(state: ChatsState, { chatContent }: ChatEntry): void {
  // Worked out from the start of the chat and not counted up, so a missed tick does no harm. After
  // 61,900 milliseconds the result is 61.
  const duration = Math.trunc((Date.now() - fromUtcTimestamp(chatContent.chatStartTimestamp).toMillis()) / 1000);
  const timer = state.timers.find(({ chatId }) => chatId === chatContent.id);
  if (timer) timer.duration = duration;
  else state.timers.push({ chatId: chatContent.id, duration });
}
