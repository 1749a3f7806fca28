/*
 * Draws one chat of the list as a button in the role of an option, in three rows: the customer
 * with the unread count, the last message with its time, the queue with the running duration. The
 * parent hands down an id, two flags and a callback; what the rows show is read from the store by
 * that id. A click goes up through `choose`, and its effect comes back as a changed `isSelected`.
 * The error boundary lies inside the button, so an entry whose content fails can still be chosen.
 */
import { css, cx } from '@emotion/css';
import { memo } from 'react';
import { StrellIcon } from '#kit/react/icon';
import { type ChatContactDetails, ChatType, type LastMessage } from '../../../model';
import { selectParticipantDisplayName, useAppSelector } from '../../../state';
import { colours, ErrorBoundary, formatClock, QueueLabel, useLocalizedStrings } from '../../../ui';
import { formatMessageTime } from '../message-time';
import { useChat } from '../use-chat';
import {
  chatCustomerNameStrings,
  chatListItemStrings,
  chatMessagePreviewStrings,
  chatUnreadCounterStrings,
} from './list.strings';

/**
 * The column may shrink to 0, without which a long name would widen the entry instead of being
 * cut. The outline is drawn inwards, within the entry's own box. The selected background comes
 * after the hovered one, with equal weight, so a selected entry keeps its colour under the mouse.
 */
const entry = css({
  display: 'grid',
  gridTemplateColumns: 'minmax(0, 1fr)',
  gap: 2,
  padding: '10px 12px',
  border: 0,
  borderRadius: 'var(--radius-medium)',
  background: 'none',
  color: 'inherit',
  font: 'inherit',
  textAlign: 'start',
  cursor: 'pointer',
  outlineOffset: -2,
  '&:hover': { background: colours.background.hovered },
  '&[aria-selected="true"]': { background: colours.background.selected },
});
const row = css({ display: 'flex', alignItems: 'center', gap: 6, minHeight: 20 });
/**
 * Doesn't shrink, so the text beside it gives way first. Digits of equal width keep the duration
 * from jittering as it counts.
 */
const aside = css({
  display: 'flex',
  flex: 'none',
  alignItems: 'center',
  gap: 3,
  marginLeft: 'auto',
  color: colours.text.muted,
  fontSize: 11,
  fontVariantNumeric: 'tabular-nums',
  '& > svg': { width: 12, height: 12 },
});
const smsTag = css({
  background: colours.badgeTag.bgInfoNarrow,
  color: colours.badgeTag.textInverted,
  padding: '0 4px',
});
const counter = css({ minWidth: 19, height: 16, marginLeft: 'auto' });
const failure = css({ color: 'var(--red-7)' });

/**
 * A text message chat is named by its `userId`, the others by their display name. An empty name
 * counts as none: with `userId` 'u7' and no display name it reads "Customer ID u7".
 */
function ChatCustomerName({ id, details, isBold }: { id: string; details: ChatContactDetails; isBold: boolean }) {
  const { strings } = useLocalizedStrings(chatCustomerNameStrings);
  const name = details.chatType === ChatType.SMS ? details.userId : details.displayName;
  return (
    <span
      id={id}
      className="strell-truncate"
      style={{ fontWeight: isBold ? 700 : 500 }}
      data-qa-type={name ? 'name' : 'customer-id'}
      data-qa-has-name={name !== undefined}
    >
      {name || strings.formatString(strings.customerId, details.userId ?? '')}
    </span>
  );
}

function ChatUnreadCounter({ id, count }: { id: string; count: number }) {
  const { strings } = useLocalizedStrings(chatUnreadCounterStrings);
  // Zero draws nothing at all, so the element with this id exists only while something is unread.
  if (!count) return null;
  return (
    <span
      id={id}
      className={cx('strell-counter', counter)}
      role="img"
      aria-label={`${strings.new_messages}: ${count}`}
      data-qa="unread-messages"
    >
      {count}
    </span>
  );
}

/**
 * Without a message this is an italic "Waiting for you", which is not muted even when nothing is
 * unread. A message without content falls back to that text too, unless its type says that the
 * agent was added.
 */
function ChatMessagePreview({ chatId, message, isRead }: { chatId: string; message?: LastMessage; isRead: boolean }) {
  const { strings } = useLocalizedStrings(chatMessagePreviewStrings);
  const sender = useAppSelector((state) => selectParticipantDisplayName(state, chatId, message?.sender));
  const { deliveryType, isError, content } = message ?? {};
  // Sent lines begin with "You", received ones with the sender's name, so Henrik's "Hello" becomes
  // "Henrik: Hello". With another type, or a sender without a name, there is no prefix. An error
  // puts "Failed" in place of either.
  const author = deliveryType === 'sent' ? strings.you : deliveryType === 'received' && sender;
  return (
    <span
      id={`${chatId}-preview`}
      className={cx('strell-truncate', message && isRead && 'strell-muted')}
      style={{ fontStyle: message ? undefined : 'italic' }}
      data-qa="message-preview"
      data-qa-failed={isError || undefined}
      data-qa-waiting={!message || undefined}
    >
      {isError ? <span className={failure}>{strings.failed}: </span> : author && `${author}: `}
      {content || (deliveryType === 'youWereAdded' ? strings.youWereAdded : strings.waitingForYou)}
    </span>
  );
}

function ChatDurationLabel({ chatId }: { chatId: string }) {
  // Picks out a single number, so the label redraws when this chat's seconds change and not at
  // each tick of another's. A chat without a timer shows zero, as does a negative duration further
  // down.
  const seconds = useAppSelector(({ chats }) => chats.timers.find((timer) => timer.chatId === chatId)?.duration ?? 0);
  return (
    <span id={`${chatId}-duration`} className={aside} data-qa="duration">
      <StrellIcon type="ic-clock-outline-16" />
      {formatClock(Math.max(seconds, 0), undefined, true)}
    </span>
  );
}

interface ChatListItemProps {
  id: string;
  isSelected: boolean;
  isTabStop: boolean;
  /**
   * `byMouse` decides whether the cursor moves on to the text input after the choice.
   */
  choose(id: string, byMouse: boolean): void;
}

/**
 * With `memo`, an entry is left alone when the list redraws with the same props. That works as
 * long as `choose` keeps its identity, which the list renews when the selection changes.
 */
export const ChatListItem = memo(function ChatListItem({ id, isSelected, isTabStop, choose }: ChatListItemProps) {
  const { strings, language } = useLocalizedStrings(chatListItemStrings);
  const details = useChat(id, ({ contactDetails }) => contactDetails.value);
  const lastMessage = useChat(id, ({ chatContent }) => chatContent.lastMessage);
  const unread = useChat(id, ({ chatContent }) => chatContent.unreadMessages) ?? 0;
  const queue = useChat(id, ({ chatContent }) => chatContent.queue);
  // Stands in for the time of the last message until there is one.
  const start = useChat(id, ({ chatContent }) => chatContent.chatStartTimestamp) ?? '';

  // A click made by the keyboard carries a `detail` of 0, one by the mouse 1 or more; that is how
  // `choose` learns which it was. The entry that isn't the tab stop gets -1: Tab passes over it,
  // but code can still focus it.
  return (
    <button
      id={id}
      type="button"
      className={entry}
      role="option"
      aria-selected={isSelected}
      tabIndex={isTabStop ? 0 : -1}
      data-qa="chat"
      data-qa-is-selected={isSelected}
      onClick={({ detail: clicks }) => choose(id, clicks > 0)}
    >
      <ErrorBoundary>
        <span className={row}>
          {details && <ChatCustomerName id={`${id}-identifier`} details={details} isBold={unread > 0} />}
          {details?.chatType === ChatType.SMS && (
            <span id={`${id}-sms-label`} className={cx('strell-badge', smsTag)}>
              {strings.SMS}
            </span>
          )}
          <ChatUnreadCounter id={`${id}-unread`} count={unread} />
        </span>
        <span className={row}>
          <ChatMessagePreview chatId={id} message={lastMessage} isRead={unread === 0} />
          <span id="last-message-timestamp" className={aside}>
            {formatMessageTime(lastMessage?.timestamp ?? start, language)}
          </span>
        </span>
        <span className={row}>
          <QueueLabel id={`${id}-queue`} queue={queue} />
          <ChatDurationLabel chatId={id} />
        </span>
      </ErrorBoundary>
    </button>
  );
});
