/*
 * Shows the text field of one chat and turns keys into actions. Each change goes to the store as
 * the chat's draft together with the caret, and comes back from there as the field's value. The
 * textarea is made anew for each chat, after which the stored caret is put back before the browser
 * paints. Enter reports that typing has stopped and then calls the parent's sendMessage, which
 * takes no text because it reads the draft itself.
 */
import { css } from '@emotion/css';
import { type ChangeEvent, type KeyboardEvent, type RefObject, useEffectEvent, useLayoutEffect } from 'react';
import { chatsActions, useAppDispatch } from '../../../state';
import { colours, useLocalizedStrings } from '../../../ui';
import { isLatePress } from '../late-press';
import { focusLastMessage } from '../message-focus';
import { useChat } from '../use-chat';
import { chatComposerStrings } from './composer.strings';
import { WhisperLabel } from './whisper-label';

interface ChatTextInputProps {
  ref: RefObject<HTMLTextAreaElement | null>;
  chatId: string;
  whisperMode: boolean;
  sendMessage(): void;
}

/**
 * The whisper colour has the same specificity as the focus ring and comes later, so it would win;
 * the last rule, with both conditions, brings the wider ring back. The transparent outline becomes
 * visible in forced colours mode, where shadows are dropped. The field grows with its text from
 * 44px up to the smaller limit: 270px in a window 900px high, 350px in one of 1400px.
 */
const box = css({
  borderRadius: 'var(--radius-medium)',
  background: colours.background.defaultComponent,
  boxShadow: `0 0 0 1px ${colours.border.neutral}`,
  outline: '1px solid transparent',
  '&:hover': { boxShadow: `0 0 0 1px ${colours.input.borderDefault}` },
  '&:focus-within': { boxShadow: `0 0 0 2px ${colours.input.borderFocused}` },
  '&[data-whisper="true"]': { boxShadow: '0 0 0 1px var(--violet-3)' },
  '&[data-whisper="true"]:focus-within': { boxShadow: '0 0 0 2px var(--violet-7)' },
  '& > textarea': {
    display: 'block',
    fieldSizing: 'content',
    width: '100%',
    minHeight: 44,
    maxHeight: 'min(350px, 30vh)',
    padding: 12,
    border: 0,
    background: 'none',
    resize: 'none',
  },
});

/** Its text is the chat's stored draft at every moment, so that none can be lost or land in another chat. */
export function ChatTextInput({ ref, chatId, whisperMode, sendMessage }: ChatTextInputProps) {
  const { strings } = useLocalizedStrings(chatComposerStrings);
  const dispatch = useAppDispatch();
  // Without a stored caret it goes to the end: 5 for the draft "Hello".
  const { value: draft = '', caret = draft.length } = useChat(chatId, ({ chatContent }) => chatContent.composer) ?? {};

  // The browser would begin before the text.
  const returnToCaret = useEffectEvent(() => ref.current?.setSelectionRange(caret, caret));
  // Depends on the chat alone. If it also ran for each new caret, it would collapse the selection
  // while the agent is typing.
  useLayoutEffect(() => returnToCaret(), [chatId]);

  function change({ target, nativeEvent }: ChangeEvent<HTMLTextAreaElement>) {
    const { value: content, selectionStart, selectionEnd } = target;
    // The browser selects a whole line that Ctrl+Z brings back, and the next letter would replace it.
    const isBroughtBack = (nativeEvent as InputEvent).inputType === 'historyUndo';
    // For "Hello" restored with 0 to 5 selected, 5 - 0 equals the length, so the caret is set to 5
    // with nothing selected.
    if (isBroughtBack && selectionEnd - selectionStart === content.length)
      target.setSelectionRange(selectionEnd, selectionEnd);
    dispatch(chatsActions.setMessageDraft({ chatId, content, caret: target.selectionEnd }));
    // The customer gets no sign of typing while the agent whispers.
    if (!whisperMode) dispatch(chatsActions.sendAgentIsTypingRequested(chatId));
  }

  function onKeyDown(event: KeyboardEvent) {
    const { code, shiftKey, repeat, nativeEvent } = event;
    // During composition, as in Japanese input, Enter confirms the proposed characters and must
    // not send.
    if (nativeEvent.isComposing) return;
    if (code === 'Tab' && shiftKey) {
      event.preventDefault();
      focusLastMessage();
    } else if (code === 'Enter' || code === 'NumpadEnter') {
      const isBlank = !draft.trim();
      // Shift+Enter keeps the browser's line break only if there is text already. The default is
      // prevented before the next line returns, so a held or late Enter adds no line break either.
      if (isBlank || !shiftKey) event.preventDefault();
      if (isBlank || shiftKey || repeat || isLatePress()) return;
      // Comes before sendMessage, and is dispatched even if that then declines, for example
      // because the draft is too long.
      dispatch(chatsActions.sendAgentStoppedTypingRequested(chatId));
      sendMessage();
    }
  }

  return (
    <div className={box} data-skip-index={1} data-whisper={whisperMode}>
      {whisperMode && <WhisperLabel isTextArea />}
      <textarea
        // The focus must not pass from a chat that has just ended to the next customer.
        key={chatId}
        ref={ref}
        id="agent-input"
        data-takes-focus
        rows={1}
        dir="auto"
        placeholder={strings.typeAMessage}
        aria-label={strings.messageText}
        value={draft}
        onChange={change}
        onKeyDown={onKeyDown}
      />
    </div>
  );
}
