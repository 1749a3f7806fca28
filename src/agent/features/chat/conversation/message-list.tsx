import { css } from '@emotion/css';
import { memo, useCallback } from 'react';
import { type ChatMessageItem, localNowAsText } from '../../../model';
import { chatsActions, useAppDispatch } from '../../../state';
import { colours, useLocalizedStrings } from '../../../ui';
import type { ChatTextInputRef } from '../composer/chat-composer';
import { newMessagesStrings } from './conversation.strings';
import { ChatMessageBubble, type Setting } from './message-bubble';
import { ChatServiceMessage, isServiceKind } from './service-message';

const unreadLine = css({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  paddingBottom: 16,
  color: colours.text.link,
  fontSize: 11,
  fontWeight: 600,
  '&::before, &::after': { content: '""', flex: 1, borderTop: `1px solid ${colours.primary.main}` },
});

function NewMessagesLine() {
  const { strings } = useLocalizedStrings(newMessagesStrings);
  return (
    <div id="unread-message-line" className={unreadLine}>
      {strings.newMessages}
    </div>
  );
}

interface EntryProps {
  message: ChatMessageItem;
  setting: Setting;
  isFirstNew: boolean;
  resend(message: ChatMessageItem): void;
}

const Entry = memo(function Entry({ isFirstNew, ...bubble }: EntryProps) {
  const { id, content, deliveryType } = bubble.message;
  return (
    <div id={isFirstNew ? 'new-messages-starter' : undefined}>
      {isFirstNew && <NewMessagesLine />}
      {isServiceKind(deliveryType) ? (
        <ChatServiceMessage id={id} content={content} kind={deliveryType} />
      ) : (
        <ChatMessageBubble {...bubble} />
      )}
    </div>
  );
});

interface ChatMessageListProps {
  chatId: string;
  messages: ChatMessageItem[];
  setting: Setting;
  chatTextInputRef: ChatTextInputRef;
}

export function ChatMessageList({ chatId, messages, setting, chatTextInputRef }: ChatMessageListProps) {
  const dispatch = useAppDispatch();
  const firstNew = messages.find(({ deliveryType, hasBeenSeen }) => deliveryType === 'received' && !hasBeenSeen);

  const resend = useCallback(
    ({ isError: _isError, ...failed }: ChatMessageItem) => {
      chatTextInputRef.current?.focus();
      dispatch(chatsActions.removeMessageFromChat({ chatId, messageId: failed.id }));
      dispatch(chatsActions.sendMessageToChat({ chatId, message: { ...failed, timestamp: localNowAsText() } }));
    },
    [chatId, chatTextInputRef, dispatch],
  );

  return (
    <div id="messages-container">
      {messages.map((message) => (
        <Entry key={message.id} message={message} setting={setting} isFirstNew={message === firstNew} resend={resend} />
      ))}
    </div>
  );
}
