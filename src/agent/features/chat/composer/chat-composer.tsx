/*
 * Draws the area below a conversation where the agent writes, and decides whether the draft may be
 * sent. The draft lives in the store under its chat, not in this component: the text field writes
 * it there, the checks for length and blankness read it from there, and sending reads it once more
 * before clearing it. The field's ref is handed in by the parent and shared with the panel of
 * predefined messages, so that each of them can give the focus back to the text. Only the open
 * state of that panel is kept locally.
 */
import { css } from '@emotion/css';
import { type RefObject, useEffect, useRef, useState } from 'react';
import { StrellIconButton, type StrellIconButtonProps } from '#kit/react/button';
import { StrellIcon } from '#kit/react/icon';
import { StrellTooltip } from '#kit/react/tooltip';
import { type ChatEntry, makeChatMessage } from '../../../model';
import {
  chatsActions,
  selectChat,
  selectChatQueue,
  selectIsConnectionError,
  selectIsMultichatEnabled,
  selectPreDefinedMessagesForQueue,
  useAppDispatch,
  useAppSelector,
  useAppStore,
} from '../../../state';
import { AriaRole, colours, leaveFocus, offerFocus, useLocalizedStrings } from '../../../ui';
import { useChat } from '../use-chat';
import { ChatTextInput } from './chat-text-input';
import { chatComposerStrings } from './composer.strings';
import { PreDefinedMessagesPanel } from './predefined-messages-panel';
import { QuotedMessage } from './quoted-message';
import { TypingLine } from './typing-line';

export type ChatTextInputRef = RefObject<HTMLTextAreaElement | null>;

/**
 * A chat that is not found and a composer without a value both count as an empty draft, so the two
 * checks below need no test for undefined.
 */
const draftOf = (chat: ChatEntry | undefined) => chat?.chatContent.composer.value ?? '';
/**
 * Counts UTF-16 units of the untrimmed draft: 1024 may still be sent, 1025 may not, and spaces at
 * the ends count although sendMessage cuts them off.
 */
const isMessageTooLong = (chat: ChatEntry) => draftOf(chat).length > 1024;
/**
 * A draft of nothing but spaces or line breaks is blank as well, since it would be empty once
 * trimmed.
 */
const isMessageBlank = (chat: ChatEntry) => !draftOf(chat).trim();

/** The keyboard stays on a tab that it has chosen. */
const tabsOfChats = ':is(#chatview-tab, #content-tab):focus-visible';

/**
 * The anchor for the typing line and the predefined messages panel, which are both positioned
 * absolutely and stand above the composer. Without it they would be placed against some ancestor
 * further out.
 */
const region = css({ position: 'relative' });
const quoteBlock = css({ display: 'flex', gap: 8, marginBottom: 4, '& > svg': { color: colours.primary.main } });
const toolbar = css({ display: 'flex', alignItems: 'center', gap: 4, marginTop: 6 });
/**
 * Fills the room between the tools and the send button, so the button stays at the far end even
 * without a notice. Its element is always rendered, because screen readers announce a change
 * inside a status region more reliably than a region that arrives with its text.
 */
const notice = css({ flex: 1, color: colours.primary.error, lineHeight: '16px', textAlign: 'right' });
/**
 * Asks whether the attribute is present, not what it holds. That is why Tool passes undefined for
 * an inactive button: React would write false out as the text "false", and the button would look
 * active.
 */
const tool = css({ '&:not([data-qa-active])': { color: colours.text.muted } });

/**
 * The caller's props are spread first, so the look set here wins over any className, type, style
 * or size that comes with them.
 */
function Tool({ tooltip, ...button }: StrellIconButtonProps & { tooltip: string }) {
  return (
    <StrellTooltip content={tooltip} placement="top">
      <StrellIconButton
        {...button}
        className={tool}
        type="tertiary"
        style="neutral"
        size="default"
        data-qa-active={button.active || undefined}
      />
    </StrellTooltip>
  );
}

export function ChatComposer({ chatId, chatTextInputRef }: { chatId: string; chatTextInputRef: ChatTextInputRef }) {
  const { strings } = useLocalizedStrings(chatComposerStrings);
  const store = useAppStore();
  const dispatch = useAppDispatch();
  const isMultichatEnabled = useAppSelector(selectIsMultichatEnabled);
  const isConnectionError = useAppSelector(selectIsConnectionError);
  const groups = useAppSelector((state) => selectPreDefinedMessagesForQueue(state, selectChatQueue(state, chatId)));
  const quote = useChat(chatId, ({ chatContent }) => chatContent.composer.quote);
  const whisperMode = useChat(chatId, ({ chatContent }) => chatContent.whisperMode) ?? false;
  const isTooLong = useChat(chatId, isMessageTooLong);
  // The hook has to stand first in this chain. Behind isTooLong or isConnectionError it would be
  // skipped whenever one of them is true, and React needs the same hooks in the same order on
  // every render.
  const cannotSend = useChat(chatId, isMessageBlank) || isTooLong || isConnectionError;
  const [isPanelOpen, setPanelOpen] = useState(false);
  const panelButton = useRef<HTMLButtonElement>(null);

  // Runs on mounting and again for another chat, so an agent who switches chats can type at once.
  // An agent who moves through the tabs by keyboard keeps the focus there.
  useEffect(() => {
    if (!document.activeElement?.matches(tabsOfChats)) offerFocus(chatTextInputRef.current);
  }, [chatId, chatTextInputRef]);

  // Gives no caret, unlike the text field's own change handler, because the text set here was not
  // typed at a position.
  const setDraft = (content: string) => dispatch(chatsActions.setMessageDraft({ chatId, content }));

  // Replaces the whole draft, not just the part at the caret. The field must be focused and its
  // text selected first, as insertText works on the current selection. A successful insertion
  // fires an input event, and the field's change handler then stores the draft; setDraft is only
  // for browsers that refuse the command.
  function choosePreDefined(message: string) {
    const input = chatTextInputRef.current;
    input?.focus();
    input?.select();
    // As if typed, so that Ctrl+Z brings back what it replaces.
    if (!document.execCommand?.('insertText', false, message)) setDraft(message);
  }

  // Serves both the button and the Enter key. The focus returns to the text even when nothing can
  // be sent, so a click on the button does not take the keyboard away.
  function sendMessage() {
    chatTextInputRef.current?.focus();
    if (cannotSend) return;
    // Read from the store at the moment of sending, so the text does not depend on which render
    // this function was made in.
    const content = draftOf(selectChat(store.getState(), chatId)).trim();
    dispatch(chatsActions.sendMessageToChat({ chatId, message: { ...makeChatMessage('sent', content), quote } }));
    // Clears the draft only after the message has been handed over with its content.
    setDraft('');
  }

  return (
    <section className={region} aria-label={strings.newMessage}>
      <TypingLine chatId={chatId} />
      {quote && (
        <div className={quoteBlock}>
          <StrellIcon type="ic-reply-24" />
          <QuotedMessage content={quote.content} />
        </div>
      )}
      {isPanelOpen && (
        <PreDefinedMessagesPanel
          messages={groups}
          selectMessage={choosePreDefined}
          closePanel={() => setPanelOpen(false)}
          buttonRef={panelButton}
          chatTextInputRef={chatTextInputRef}
        />
      )}
      <ChatTextInput ref={chatTextInputRef} chatId={chatId} whisperMode={whisperMode} sendMessage={sendMessage} />
      <div className={toolbar}>
        {groups.length > 0 && (
          <Tool
            ref={panelButton}
            id="pre-defined-messages-button"
            icon="ic-predefined-messages-24"
            tooltip={strings.preDefinedMessagesTooltip}
            ariaLabel={strings.predefinedMessage}
            aria-expanded={isPanelOpen}
            active={isPanelOpen}
            onClick={() => setPanelOpen(true)}
          />
        )}
        {isMultichatEnabled && (
          <Tool
            id="whisper-mode-button"
            icon="ic-whisper-24"
            tooltip={strings.whisperModeTooltip}
            ariaLabel={strings.whisperModeTooltip}
            aria-pressed={whisperMode}
            active={whisperMode}
            onMouseDown={leaveFocus}
            onClick={() => dispatch(chatsActions.setWhisperMode({ chatId, value: !whisperMode }))}
          />
        )}
        <div className={notice} role={AriaRole.Status}>
          {isTooLong && <span id="message-too-long">{strings.messageTooLong}</span>}
        </div>
        <StrellIconButton
          id="send-message-button"
          icon="ic-plane-send-18"
          type="tertiary"
          size="default"
          ariaLabel={strings.sendMessage}
          disabled={cannotSend}
          onClick={sendMessage}
        />
      </div>
    </section>
  );
}
