import { memo } from 'react';
import { StrellButton } from '#kit/react/button';
import type { ChatMessageItem } from '../../../model';
import { selectIsConnectionError, useAppSelector } from '../../../state';
import { useStringTable } from '../../../ui';
import { QuotedMessage } from '../composer/quoted-message';
import { WhisperLabel } from '../composer/whisper-label';
import { moveAmongMessages } from '../message-focus';
import { formatMessageTime } from '../message-time';
import { chatMessageBubbleStrings, resendButtonStrings } from './conversation.strings';
import * as styles from './message-bubble.styles';

/** What all bubbles of a chat share. It is handed down, so that hundreds of them need not listen to the store. */
export interface Setting {
  language: string | undefined;
  customerName: string;
  isMultiChat: boolean;
  canReply: boolean;
}

interface ChatMessageBubbleProps {
  message: ChatMessageItem;
  setting: Setting;
  historical?: boolean;
  isBot?: boolean;
  resend?(message: ChatMessageItem): void;
}

function toneOf({ deliveryType, isAgent, isError, messageType }: ChatMessageItem, isBot: boolean) {
  if (deliveryType === 'inquiry') return 'inquiry';
  if (deliveryType === 'received' && !isAgent && !isBot) return 'customer';
  if (isError) return 'failed';
  return messageType === 'WHISPER' ? 'whisper' : 'agent';
}

function ResendButton({ messageId, setting, resend }: { messageId: string; setting: Setting; resend(): void }) {
  const strings = useStringTable(resendButtonStrings, setting.language);
  const isConnectionError = useAppSelector(selectIsConnectionError);
  return (
    <StrellButton
      id={`${messageId}-resend`}
      className="btn-resend"
      type="tertiary"
      style="dangerous"
      size="tiny"
      icon="ic-update-sync-16"
      text={strings.resend}
      disabled={!setting.canReply || isConnectionError}
      onClick={resend}
    />
  );
}

export const ChatMessageBubble = memo(function ChatMessageBubble(props: ChatMessageBubbleProps) {
  const { message, setting, historical = false, isBot = false, resend } = props;
  const { content, deliveryType, displayName, isAgent, isError, quote, timestamp } = message;
  const strings = useStringTable(chatMessageBubbleStrings, setting.language);
  const id = `message-${message.id}`;
  const tone = toneOf(message, isBot);
  const isWhisper = message.messageType === 'WHISPER';
  const isNamed = setting.isMultiChat && isAgent;

  return (
    <div className={styles.entry} data-side={tone === 'customer' || tone === 'inquiry' ? 'left' : 'right'}>
      {tone === 'inquiry' && (
        <div id="inquiry" className={styles.header} data-qa="inquiry">
          {strings.customerInquiry}
        </div>
      )}
      {(isWhisper || isNamed || isBot) && (
        <div id={`${id}-header`} className={styles.header}>
          {isWhisper && <WhisperLabel id={id} iconOnly />}
          {isNamed && (
            <span id={`agent-name-${id}`} data-testid={`agent-name-${id}`}>
              {deliveryType === 'sent' && !historical ? strings.you : displayName}
            </span>
          )}
          {isBot && <span data-testid="bot-name">{strings.bot}</span>}
        </div>
      )}
      <div
        id={id}
        className={`message ${styles.bubble}`}
        role="option"
        tabIndex={-1}
        aria-describedby={isWhisper || isNamed || isBot ? `${id}-header` : undefined}
        data-tone={tone}
        data-testid="message"
        data-qa="message"
        data-qa-failed-message={isError}
        data-qa-history={historical}
        data-qa-message-type={deliveryType}
        data-qa-bot={isBot}
        onKeyDown={moveAmongMessages}
      >
        {quote && (
          <QuotedMessage id={`${id}-quote`} name={setting.customerName} content={quote.content} timestamp={timestamp} />
        )}
        <div id="content" className={styles.text} data-qa="content">
          {content}
        </div>
        <div className={styles.meta}>
          {deliveryType === 'sent' && isError && resend && (
            <ResendButton messageId={id} setting={setting} resend={() => resend(message)} />
          )}
          <span id={`${id}-timestamp`}>{formatMessageTime(timestamp, setting.language, historical)}</span>
        </div>
      </div>
    </div>
  );
});
