/*
 * Keeps the agent's open chats, which of them is selected, their timers and whether new chats may
 * come. Most reducers are made by inChat or byChatId, which look the chat up and hand it over as a
 * draft to be changed in place; the longer changes are left to the functions of chat-changes. Work
 * that needs an answer takes several actions: one marks it as running, and later ones record how
 * it ended. A chat enters by addChat and leaves by one of the three setEndChat actions.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import {
  type ChatContactDetails,
  type ChatContent,
  type ChatEntry,
  type ChatMessageItem,
  type ChatParticipant,
  type ChatQuote,
  ChatTab,
  type ClassificationSet,
  ConcurrentChats,
  type DispositionData,
  type ExternalChatContext,
  initialDisposition,
  localNowAsText,
  mergeDisposition,
  type StatusOption,
} from '../model';
import {
  type ChatsState,
  findChat,
  finishSending,
  markMessagesSeen,
  markUndelivered,
  previewOf,
  receiveMessage,
  removeChatFromState,
  selectChatInState,
  setTyping,
  storeContactDetails,
  storeParticipants,
  updateDuration,
} from './chat-changes';
import { signal } from './reducers';
import { markFailed, markLoading, markSettled, settled } from './requests';

/** The status is the one that the agent wants after the chat. */
export interface ChatEnding {
  chatId: string;
  status?: StatusOption;
  /** The lines that were still on their way when the agent closed the chat. */
  unsentIds?: string[];
}

const initialState: ChatsState = {
  newChatsAllowed: true,
  setConcurrentChatsInProgress: false,
  chats: [],
  preDefinedMessages: [],
  timers: [],
};

/** The reducer of an action whose payload names a chat. For an unknown chat it changes nothing. */
function inChat<Rest = unknown>(change: (chat: ChatEntry, payload: Rest, state: ChatsState) => void) {
  return (state: ChatsState, { payload }: PayloadAction<{ chatId: string } & Rest>) => {
    const chat = findChat(state, payload.chatId);
    // The result of the change is dropped on purpose. Immer would take a returned value for a new
    // state, so this lets callers pass a bare expression such as markLoading(contactDetails).
    if (chat) change(chat, payload, state);
  };
}

/** The same for a payload that is the chat's id. */
function byChatId(change: (chat: ChatEntry, state: ChatsState) => void) {
  return (state: ChatsState, { payload }: PayloadAction<string>) => {
    const chat = findChat(state, payload);
    if (chat) change(chat, state);
  };
}

/**
 * Shared by all three outcomes of ending a chat, so a failed request also takes the chat off the
 * agent's list. The status and the unsent ids in the payload play no part here.
 */
const removeChat = inChat<ChatEnding>((_chat, { chatId }, state) => removeChatFromState(state, chatId));

export const chatsSlice = createSlice({
  name: 'chats',
  initialState,
  reducers: {
    addChat(state, { payload: chatContent }: PayloadAction<ChatContent>) {
      state.chats.push({
        chatContent,
        contactDetails: settled(undefined),
        classification: { dispositionData: {}, saveClassificationRequest: { isLoading: false, isInError: false } },
      });
      // Later chats don't take the selection: opening A, B and C leaves A selected. Once the list
      // has been emptied, the next chat is the only one again and gets selected.
      if (state.chats.length === 1) state.selectedChatId = chatContent.id;
    },
    selectChat(state, { payload }: PayloadAction<string | undefined>) {
      selectChatInState(state, payload);
    },
    setActiveTab: inChat<{ tab: ChatTab }>((chat, { tab }) => {
      // Opening the content tab shows the messages, so nothing is unread any more. Both branches
      // run before activeTab is replaced, so markMessagesSeen still finds the tab that the agent
      // is leaving.
      if (tab === ChatTab.CONTENT) chat.chatContent.unreadMessages = 0;
      else markMessagesSeen(chat);
      chat.chatContent.activeTab = tab;
    }),
    updateChatDuration: byChatId((chat, state) => updateDuration(state, chat)),

    messageReceivedToChat: inChat<{ message: ChatMessageItem }>((chat, { message }, state) =>
      receiveMessage(state, chat, message),
    ),
    sendMessageToChat: inChat<{ message: ChatMessageItem }>(({ chatContent }, { message }) => {
      // Whisper mode overrides the type that the message came with: a 'TEXT' message sent while it
      // is on is stored as 'WHISPER'.
      const messageType = chatContent.whisperMode ? 'WHISPER' : message.messageType;
      // The line is shown at once as loading. Its outcome comes later, by message id, through
      // setSendingMessageSucceeded or setSendingMessageFailed.
      chatContent.messages.push({ ...message, messageType, isLoading: true });
    }),
    setSendingMessageSucceeded: inChat<{ messageId: string }>((chat, { messageId }, state) =>
      finishSending(state, chat, messageId, false),
    ),
    setSendingMessageFailed: inChat<{ messageId: string }>((chat, { messageId }, state) =>
      finishSending(state, chat, messageId, true),
    ),
    setDeliveryError: inChat<{ messageContent: string }>((chat, { messageContent }) =>
      markUndelivered(chat, messageContent),
    ),
    addServiceMessageToChat: inChat<{ message: ChatMessageItem }>(({ chatContent }, { message }) => {
      // Unlike a received message, a service message changes neither the unread count nor the last
      // message.
      chatContent.messages.push(message);
    }),
    removeMessageFromChat: inChat<{ messageId: string }>(({ chatContent }, { messageId }) => {
      chatContent.messages = chatContent.messages.filter(({ id }) => id !== messageId);
      // The removed message may have been the one in the preview, so the preview is made anew from
      // what is left. With no messages left it becomes undefined.
      const last = chatContent.messages.at(-1);
      chatContent.lastMessage = last && previewOf(last);
    }),
    addChatHistoryToChat: inChat<{ messages: ChatMessageItem[] }>(({ chatContent }, { messages }) => {
      // Replaces the list instead of adding to it, so loading the history twice doesn't double its
      // lines.
      chatContent.chatHistory = messages;
    }),
    addSmsHistoryToChat: inChat<{ messages: ChatMessageItem[] }>(({ chatContent }, { messages }) => {
      chatContent.smsHistory = messages;
    }),

    setWhisperMode: inChat<{ value: boolean }>(({ chatContent }, { value }) => {
      chatContent.whisperMode = value;
    }),
    setMessageDraft: inChat<{ content: string; caret?: number }>(({ chatContent }, { content, caret }) => {
      // The caret is written even when it is undefined, so a position from the old text doesn't
      // stay behind with the new one. The quote and the typing flag are kept.
      Object.assign(chatContent.composer, { value: content, caret });
    }),
    quoteMessage(state, { payload }: PayloadAction<{ id: string; quote?: ChatQuote }>) {
      // This payload names the chat by id, not chatId, so inChat can't be used. Leaving out the
      // quote removes the present one.
      const chat = findChat(state, payload.id);
      if (chat) chat.chatContent.composer.quote = payload.quote;
    },
    setPreDefinedMessages(state, { payload }: PayloadAction<ChatsState['preDefinedMessages'][number]>) {
      state.preDefinedMessages.push(payload);
    },

    userIsTyping: byChatId(({ chatContent }) => {
      chatContent.composer.userIsTyping = true;
    }),
    userHasStoppedTyping: byChatId(({ chatContent }) => {
      chatContent.composer.userIsTyping = false;
    }),
    setChatTypingStatus: inChat<{ userName?: string; isTyping: boolean }>((chat, { userName, isTyping }) =>
      setTyping(chat, userName, isTyping),
    ),
    sendAgentIsTypingRequested: byChatId(({ chatContent: { agentIsTyping } }) => {
      agentIsTyping.agentIsTypingRequested = true;
    }),
    setAgentStartedTyping: byChatId(({ chatContent: { agentIsTyping } }) => {
      // The request flag is up only until the start is confirmed; value then tells that the agent
      // counts as typing.
      agentIsTyping.agentIsTypingRequested = false;
      agentIsTyping.value = true;
    }),
    sendAgentStoppedTypingRequested: byChatId(({ chatContent: { agentIsTyping } }) => {
      agentIsTyping.agentStoppedTypingRequested = true;
      // A start that is still waiting is withdrawn by the stop. The value stays as it is until
      // setAgentStoppedTyping confirms the end.
      agentIsTyping.agentIsTypingRequested = false;
    }),
    setAgentStoppedTyping: byChatId(({ chatContent: { agentIsTyping } }) => {
      agentIsTyping.agentStoppedTypingRequested = false;
      agentIsTyping.value = false;
    }),

    addParticipantsInfoToChat: inChat<{ participants: ChatParticipant[] }>((chat, { participants }) =>
      storeParticipants(chat, participants),
    ),
    chatOfferedAgain: signal<string>(),
    someoneLeftChat: signal<{ chatId: string; username?: string }>(),
    agentLeftChat: inChat<{ agentUsername: string }>(({ participants }, { agentUsername }) => {
      const agent = participants?.find(
        ({ participantType, username }) => participantType === 'Agent' && username === agentUsername,
      );
      // The agent is kept in the list and only marked as inactive, so selectParticipantDisplayName
      // can still name the author of earlier messages.
      if (agent) agent.active = false;
    }),
    customerLeftChat: inChat(({ chatContent }) => {
      // The chat stays open after the customer has gone; only the time is noted.
      chatContent.userLeftTime = localNowAsText();
    }),
    openAgentList: signal(),
    inviteAgentToChat: inChat<{ invitedAgentId: string; agentName: string }>(({ chatContent }) => {
      chatContent.invitation.isLoading = true;
    }),
    inviteAgentToChatFinished: inChat<{ agentName?: string }>(({ chatContent }) => {
      // Clears the flag however the invitation ended. The agent's name isn't stored by this
      // reducer.
      chatContent.invitation.isLoading = false;
    }),

    setContactDetailsRequested: inChat(({ contactDetails }) => markLoading(contactDetails)),
    setContactDetailsSucceeded(state, { payload }: PayloadAction<{ id: string; details?: ChatContactDetails }>) {
      const chat = findChat(state, payload.id);
      if (chat) storeContactDetails(state, chat, payload.details);
    },
    setContactDetailsFailed: byChatId(({ contactDetails }) => markFailed(contactDetails)),
    setScreenPopSucceeded: inChat<{ screenPop?: string }>(({ chatContent }, { screenPop }) => {
      // A missing or empty value leaves an earlier screen pop in place.
      if (screenPop) chatContent.screenPop = screenPop;
    }),
    setExternalChatSessionContextToChat: inChat<{ context?: ExternalChatContext }>((chat, { context }) => {
      // A missing context clears the old one, and with it the chatbot history that
      // selectChatHistories reads from there.
      chat.externalChatContext = context;
    }),

    setChatClassificationSettings: inChat<{ classificationSettings?: ClassificationSet }>(
      ({ chatContent, classification }, { classificationSettings }, { selectedChatId }) => {
        classification.settings = classificationSettings;
        // What was entered so far belongs to the previous settings, so new settings start from an
        // empty disposition.
        classification.dispositionData = initialDisposition;
        // Its other tab has just gone.
        if (classificationSettings?.mode !== 'DISABLED') return;
        chatContent.activeTab = ChatTab.CONTENT;
        // The selected chat now shows its content, so its messages count as read. A chat behind
        // another keeps its count until the agent gets to it.
        if (selectedChatId === chatContent.id) chatContent.unreadMessages = 0;
      },
    ),
    updateDisposition: inChat<{ data: DispositionData }>(({ classification }, { data }) => {
      classification.dispositionData = mergeDisposition(classification.dispositionData, data);
    }),
    clearDispositionSubSubjectData: byChatId(({ classification: { dispositionData } }) => {
      // Only the two lower levels go, for instance when the choice above them changes; the rest of
      // the disposition stays.
      delete dispositionData.subSubject;
      delete dispositionData.subSubjectDetail;
    }),
    saveDispositionRequested: inChat<ChatEnding>(({ classification }) =>
      markLoading(classification.saveClassificationRequest),
    ),
    saveDispositionSucceeded: inChat<ChatEnding>(({ classification }) =>
      markSettled(classification.saveClassificationRequest),
    ),
    saveDispositionFailed: inChat<ChatEnding>(({ classification }) =>
      markFailed(classification.saveClassificationRequest),
    ),

    agentEndsChat: inChat<ChatEnding>(({ chatContent }) => {
      // Only marks the chat. It stays in the list until one of the setEndChat actions arrives.
      chatContent.agentEnded = true;
    }),
    setEndChatSucceeded: removeChat,
    setEndChatNoRecordFound: removeChat,
    setEndChatFailed: removeChat,

    setConcurrentChats(state, _action: PayloadAction<ConcurrentChats | undefined>) {
      // The wanted value isn't stored yet: newChatsAllowed changes only on success, so a failure
      // leaves the earlier setting in force.
      state.setConcurrentChatsInProgress = true;
    },
    setConcurrentChatsSucceeded(state, { payload }: PayloadAction<ConcurrentChats | undefined>) {
      state.setConcurrentChatsInProgress = false;
      // Anything but Stopped allows new chats, and so does a missing value.
      state.newChatsAllowed = payload !== ConcurrentChats.Stopped;
    },
    setConcurrentChatsFailed(state) {
      state.setConcurrentChatsInProgress = false;
    },
  },
});

export const chatsActions = chatsSlice.actions;
