/*
 * Shows one chat from its history to the customer's farewell, or a notice if there is nothing to
 * show. It gathers what both lists need, such as language, customer name and whether a reply is
 * possible, into one setting object and passes it to them. The scrolling element belongs to
 * useFollowEnd, which is told about the last message while that one is loading.
 */
import { css } from '@emotion/css';
import { useMemo } from 'react';
import { StrellEmptyState } from '#kit/react/empty-state';
import { StrellIcon } from '#kit/react/icon';
import {
  selectChatHistories,
  selectChatMessages,
  selectChatUserLeftTime,
  selectIsMultiAgentChat,
  useAppSelector,
} from '../../../state';
import { useLocalizedStrings } from '../../../ui';
import type { ChatTextInputRef } from '../composer/chat-composer';
import { middleColumn, threeColumns } from '../layout.styles';
import { formatMessageTime } from '../message-time';
import { customerNameOf, useChat } from '../use-chat';
import { chatConversationStrings, chatHistoryStrings } from './conversation.strings';
import { ChatHistoryView } from './history-view';
import { ChatMessageList } from './message-list';
import { ServiceLine } from './service-message';
import { useFollowEnd } from './use-follow-end';

// Contained, so that a key in the composer lays none of it out again.
const scroller = css({ gridColumn: '1 / -1', overflow: 'hidden auto', contain: 'strict' });
/**
 * At least as high as the view and aligned to its end, so a short conversation stands at the
 * bottom, next to the composer.
 */
const columns = css(threeColumns, { minHeight: '100%', width: '100cqw', alignContent: 'end' });
const column = css(middleColumn, { padding: '20px 0 24px' });
const empty = css({ display: 'grid', placeItems: 'center', minHeight: '100%' });
/**
 * The doubled class outranks a rule for b that has just one class, so the name is not bold here.
 */
const farewell = css({ '&& b': { fontWeight: 400 } });

export function ChatConversationView({
  chatId,
  chatTextInputRef,
}: {
  chatId: string;
  chatTextInputRef: ChatTextInputRef;
}) {
  const { strings, language } = useLocalizedStrings(chatConversationStrings);
  const { customer } = useLocalizedStrings(chatHistoryStrings).strings;
  const messages = useAppSelector((state) => selectChatMessages(state, chatId));
  const leftTime = useAppSelector((state) => selectChatUserLeftTime(state, chatId));
  const isMultiChat = useAppSelector((state) => selectIsMultiAgentChat(state, chatId)) ?? false;
  const hasHistory = useAppSelector((state) => selectChatHistories(state, chatId)?.anyHistoryExists);
  const hasInquiry = useChat(chatId, ({ chatContent }) => Boolean(chatContent.inquiryMessage));
  // An empty name falls back to the translated word for customer as well, which ?? would not do.
  const customerName = useChat(chatId, customerNameOf) || customer;
  // Keeps the same object until one of its values changes, so a new message alone does not hand
  // the lists a new setting. A reply is possible until the customer leaves.
  const setting = useMemo(
    () => ({ language, customerName, isMultiChat, canReply: !leftTime }),
    [language, customerName, isMultiChat, leftTime],
  );
  const last = messages.at(-1);
  // Changes from the id to undefined once the last message has loaded, and is undefined in an
  // empty chat too.
  const ref = useFollowEnd(last?.isLoading ? last.id : undefined);
  // History, an inquiry or a farewell is enough to show the column: a customer who leaves without
  // writing gets the farewell line, not the empty notice.
  const isEmpty = !last && !hasHistory && !hasInquiry && !leftTime;

  // The farewell's text gets its time here, in place of {1}, while {0} is still in it when it goes
  // to ServiceLine together with the name.
  return (
    <div ref={ref} id="chat-conversation" className={scroller} tabIndex={-1}>
      <div className={isEmpty ? empty : columns}>
        {isEmpty ? (
          <div id="no-messages">
            <StrellEmptyState image={<StrellIcon type="ic-chat-32" />} title={strings.noMessages} />
          </div>
        ) : (
          <div className={column} role="listbox" aria-label={strings.conversation}>
            <ChatHistoryView chatId={chatId} setting={setting} />
            <ChatMessageList
              chatId={chatId}
              messages={messages}
              setting={setting}
              chatTextInputRef={chatTextInputRef}
            />
            {leftTime && (
              <ServiceLine
                id="customer-left"
                className={farewell}
                text={strings.leftTheChat.replace('{1}', formatMessageTime(leftTime, language))}
                name={customerName}
              />
            )}
          </div>
        )}
      </div>
    </div>
  );
}
