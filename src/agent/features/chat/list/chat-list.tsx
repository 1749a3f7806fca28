/*
 * Lists the open chats in a listbox that takes one stop in the tab order, and carries the agent's
 * choice to the store. The list itself reads ids and the selection; the entries fetch the rest.
 * Moving the focus doesn't select: that takes a click, or Enter on the focused entry. The tab stop
 * follows the focus while it is in the list and goes back to the selected chat when it leaves.
 */
import { css } from '@emotion/css';
import { type KeyboardEvent, useCallback, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { shallowEqual } from 'react-redux';
import { useRovingFocus } from '#kit/react/use-roving-focus';
import { chatsActions, selectChats, useAppDispatch, useAppSelector } from '../../../state';
import { ScrollArea, useLocalizedStrings } from '../../../ui';
import { useSelectedChatId } from '../use-chat';
import { ChatListItem } from './chat-list-item';
import { chatListStrings } from './list.strings';

const list = css({ display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)', gap: 2, padding: 8 });

export function ChatList() {
  const { strings } = useLocalizedStrings(chatListStrings);
  const dispatch = useAppDispatch();
  // `map` makes a new array each time; the shallow comparison keeps the old one while the ids and
  // their order are the same, so a new message doesn't redraw the list.
  const ids = useAppSelector((state) => selectChats(state).map(({ chatContent }) => chatContent.id), shallowEqual);
  const selectedId = useSelectedChatId();
  const [focusedId, setFocusedId] = useState<string>();
  // A focused chat may have been closed meanwhile. Its id is then no longer listed, and the
  // selected chat takes over as tab stop.
  const tabStop = focusedId && ids.includes(focusedId) ? focusedId : selectedId;
  const ref = useRef<HTMLDivElement>(null);
  useRovingFocus({ ref, selector: 'button', orientation: 'vertical' });

  const choose = useCallback(
    (id: string, byMouse: boolean) => {
      // The chosen chat must be on the page before the focus moves, else the cursor could go to an
      // input about to be replaced. Choosing the selected chat again dispatches nothing, but a
      // mouse click still leads to the input.
      flushSync(() => {
        if (id === selectedId) return;
        // Goes out for the chat being left, before the selection changes.
        if (selectedId) dispatch(chatsActions.sendAgentStoppedTypingRequested(selectedId));
        dispatch(chatsActions.selectChat(id));
      });
      // The keyboard may go on through the list.
      if (byMouse) document.getElementById('agent-input')?.focus();
    },
    [dispatch, selectedId],
  );

  // Home and End are handled here, the arrows by the roving focus. In an empty list neither key
  // finds a button, and nothing happens.
  function onKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Home' && event.key !== 'End') return;
    event.preventDefault();
    [...event.currentTarget.querySelectorAll('button')].at(event.key === 'Home' ? 0 : -1)?.focus();
  }

  return (
    <ScrollArea scrollableContentId="chat-list">
      <div
        ref={ref}
        id="chat-list"
        className={list}
        role="listbox"
        aria-label={strings.chatConversations}
        onKeyDown={onKeyDown}
        onFocus={({ target }) => setFocusedId(target.id)}
        onBlur={() => setFocusedId(undefined)}
      >
        {ids.map((id) => (
          <ChatListItem key={id} id={id} isSelected={id === selectedId} isTabStop={id === tabStop} choose={choose} />
        ))}
      </div>
    </ScrollArea>
  );
}
