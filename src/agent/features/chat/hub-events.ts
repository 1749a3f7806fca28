import { deliveryErrorPrefix, typingSignals } from '#shared/contact-center/chats';
import type { HubContext, HubHandlers } from '../../backend';
import { appLogger, ChatTab, makeChatMessage } from '../../model';
import { chatsActions, selectChat } from '../../state';

const logContext = 'Chat Management';

/** During a cut the answer can't be sent; the event holds all the same. */
function acknowledge({ done }: HubContext): void {
  done({ ErrorCode: 'Success', Message: '' }).catch(() => {});
}

export const chatHubEvents: HubHandlers = {
  ChatHub: {
    OpenChatSession(context, { Id, ExtraInfo, ServiceType, StartDateUTC }, isNewChat?) {
      const { store } = context;
      appLogger.info({ logContext, message: `Chat session created: ${Id}` });
      acknowledge(context);
      // A chat whose acknowledgement was lost is offered again.
      if (selectChat(store.getState(), Id)) return void store.dispatch(chatsActions.chatOfferedAgain(Id));
      const youWereAdded = isNewChat ? undefined : makeChatMessage('youWereAdded');
      store.dispatch(
        chatsActions.addChat({
          id: Id,
          name: ExtraInfo,
          queue: ServiceType,
          chatStartTimestamp: StartDateUTC,
          isNewChat,
          whisperMode: !isNewChat,
          messages: youWereAdded ? [youWereAdded] : [],
          lastMessage: youWereAdded,
          unreadMessages: 0,
          composer: { userIsTyping: false, value: '' },
          activeTab: ChatTab.CONTENT,
          invitation: { isLoading: false },
          agentIsTyping: { value: false },
        }),
      );
    },

    SendChatMessage(context, chatId, { Content, MessageType, Sender, IsControlMessage }) {
      const { store } = context;
      acknowledge(context);
      if (IsControlMessage) {
        const isTyping = Content === typingSignals.started;
        store.dispatch(chatsActions.setChatTypingStatus({ chatId, userName: Sender, isTyping }));
        appLogger.info({ logContext, message: isTyping ? 'User started typing' : 'User stopped typing' });
      } else if (MessageType !== 'System') {
        const sender = selectChat(store.getState(), chatId)?.participants?.find(({ username }) => username === Sender);
        const message = {
          ...makeChatMessage('received', String(Content ?? ''), MessageType?.toUpperCase(), Sender),
          isAgent: MessageType === 'Whisper' || sender?.participantType === 'Agent',
        };
        store.dispatch(chatsActions.messageReceivedToChat({ chatId, message }));
      } else if (Content.startsWith(deliveryErrorPrefix)) {
        const messageContent = Content.slice(deliveryErrorPrefix.length);
        store.dispatch(chatsActions.setDeliveryError({ chatId, messageContent }));
        appLogger.info({ logContext: 'Chat Message', message: Content });
      }
    },

    SendUserLeftChatSession({ store }, chatId, username?) {
      store.dispatch(chatsActions.someoneLeftChat({ chatId, username }));
    },
  },
};
