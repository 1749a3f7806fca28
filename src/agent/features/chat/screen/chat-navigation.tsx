/*
 * Draws the tabs of the selected chat and steers the Tab key from there. The left and right arrows
 * go round among the tabs, while Tab leads into the chat and Shift+Tab back to the selected entry
 * of the list. Choosing a tab changes the store, and the main view swaps the panel in response.
 */
import { css } from '@emotion/css';
import { type KeyboardEvent, useRef } from 'react';
import { useRovingFocus } from '#kit/react/use-roving-focus';
import { AgentRoute, ChatTab } from '../../../model';
import { chatsActions, selectIsChatClassificationEnabled, useAppDispatch, useAppSelector } from '../../../state';
import { NavTab, useLocalizedStrings } from '../../../ui';
import type { ChatTextInputRef } from '../composer/chat-composer';
import { conversationEntrance } from '../message-focus';
import { customerNameOf, useChat, useSelectedChatId } from '../use-chat';
import { chatNavigationStrings } from './screen.strings';

const tabs = css({ display: 'flex', alignItems: 'center', height: 48, padding: '0 16px' });

const find = (selector: string) => document.querySelector<HTMLElement>(selector);

export function ChatNavigation({ chatTextInputRef, count }: { chatTextInputRef: ChatTextInputRef; count?: number }) {
  const { strings } = useLocalizedStrings(chatNavigationStrings);
  const dispatch = useAppDispatch();
  const chatId = useSelectedChatId();
  const name = useChat(chatId, customerNameOf);
  const activeTab = useChat(chatId, ({ chatContent }) => chatContent.activeTab);
  // Matches each mode that begins with this word. Without settings it is undefined, and the tab
  // gets no second line.
  const isOptional = useChat(chatId, ({ classification }) => classification.settings?.mode?.startsWith('OPTIONAL'));
  const isClassified = useAppSelector((state) => selectIsChatClassificationEnabled(state, chatId));
  const ref = useRef<HTMLDivElement>(null);
  useRovingFocus({ ref, selector: '[role="tab"]', orientation: 'horizontal', loop: true });
  if (!chatId) return null;

  // Going forward, the first target that exists wins: the conversation, then the text input, then
  // a field or button of the form. While classifying, the conversation isn't on the page, so the
  // search gets as far as the form.
  function onKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Tab') return;
    const next = event.shiftKey
      ? find('#chat-list [aria-selected="true"]')
      : (conversationEntrance() ??
        chatTextInputRef.current ??
        find('#classification :is([tabindex="0"], button, textarea)'));
    // With no target the key isn't cancelled, and the browser moves the focus in its usual order.
    if (!next) return;
    event.preventDefault();
    next.focus();
  }

  // The ids tie a tab to its panel: "content-tab" controls "content-tabpanel", whose label points
  // back to the tab. Renaming one side breaks the pair. Only the active tab is a tab stop; the
  // arrows reach the other.
  const propsOf = (tab: ChatTab) => ({
    tabId: `${tab}-tab`,
    ariaControls: `${tab}-tabpanel`,
    route: AgentRoute.ChatView,
    isActive: activeTab === tab,
    tabIndex: activeTab === tab ? 0 : -1,
    updateActiveTab: () => dispatch(chatsActions.setActiveTab({ chatId, tab })),
    onKeyDownFn: onKeyDown,
  });

  // An empty name falls back to the general word for a chat. The second tab is there only where
  // classification is enabled for this chat.
  return (
    <div ref={ref} id="chat-navigation" className={tabs} role="tablist" aria-label={strings.chat}>
      <NavTab
        {...propsOf(ChatTab.CONTENT)}
        id="chat-navigation-name"
        name={name || strings.chat}
        count={count}
        hideArrow
      />
      {isClassified && (
        <NavTab
          {...propsOf(ChatTab.CLASSIFICATION)}
          id="chat-navigation-classification"
          name={strings.classification}
          subname={isOptional ? strings.optional : undefined}
          noShrinkage
          autoFocus
        />
      )}
    </div>
  );
}
