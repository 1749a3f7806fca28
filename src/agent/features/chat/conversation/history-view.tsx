import { memo } from 'react';
import { shallowEqual } from 'react-redux';
import { type BotMessage, type ChatMessageItem, ChatType } from '../../../model';
import { selectChatHistories, useAppSelector } from '../../../state';
import { useLocalizedStrings } from '../../../ui';
import { useChat } from '../use-chat';
import { chatHistoryStrings } from './conversation.strings';
import { ChatMessageBubble, type Setting } from './message-bubble';
import { ChatServiceMessage, ServiceLine } from './service-message';

const asMessage = ({ message, time }: BotMessage, index: number): ChatMessageItem => ({
  id: `chatbot-${index}`,
  content: message,
  timestamp: time,
  deliveryType: 'received',
  isAgent: false,
});

/** What came before the live messages. */
export const ChatHistoryView = memo(function ChatHistoryView({
  chatId,
  setting,
}: {
  chatId: string;
  setting: Setting;
}) {
  const { strings } = useLocalizedStrings(chatHistoryStrings);
  const histories = useAppSelector((state) => selectChatHistories(state, chatId), shallowEqual);
  const inquiry = useChat(chatId, ({ chatContent }) => chatContent.inquiryMessage);
  const queue = useChat(chatId, ({ chatContent }) => chatContent.queue);
  const isSms = useChat(chatId, ({ contactDetails }) => contactDetails.value?.chatType === ChatType.SMS);
  const hadBot = useChat(chatId, ({ externalChatContext }) => externalChatContext?.botEnabled);
  const { chatHistory = [], smsHistory = [], chatbotHistory = [] } = histories ?? {};

  const entry = (message: ChatMessageItem) => (
    <div key={message.id} id="history-messages-container">
      <ChatMessageBubble message={message} setting={setting} historical={message !== inquiry} />
    </div>
  );

  if (isSms && smsHistory.length > 0) {
    return (
      <>
        {[...smsHistory, ...chatHistory].map(entry)}
        <ServiceLine id="new-sms-message-line" text={strings.newSmsMessages} />
        {inquiry && entry(inquiry)}
      </>
    );
  }
  return (
    <>
      {hadBot && !isSms && (
        <>
          <div id="chatbot-messages-container">
            {chatbotHistory.map((line, index) => {
              const message = asMessage(line, index);
              const isBot = line.type === 'Bot';
              return (
                <ChatMessageBubble key={message.id} message={message} setting={setting} isBot={isBot} historical />
              );
            })}
          </div>
          <ChatServiceMessage kind="chatWasRedirectedToQueue" content={queue} />
        </>
      )}
      {inquiry && entry(inquiry)}
      {chatHistory.map(entry)}
    </>
  );
});
