import type { KeyboardEvent } from 'react';
import { FocusTargetId, focusSelectedTab } from '../../ui';

/** In the order of the page: the chatbot's transcript, the history, the live messages. */
const messages = () => [...document.querySelectorAll<HTMLElement>('#content-tabpanel .message')];

const focusNavigation = () => focusSelectedTab(FocusTargetId.ChatNavigationWrapper);

export function focusLastMessage(): void {
  const last = messages().at(-1);
  if (last) last.focus();
  else focusNavigation();
}

/** Where the agent has most to do: at a failed line, else at the first new one, else at the end. */
export function conversationEntrance(): HTMLElement | undefined {
  const find = (selector: string) => document.querySelector<HTMLElement>(selector);
  return find('#messages-container .btn-resend:enabled') ?? find('#new-messages-starter .message') ?? messages().at(-1);
}

export function moveAmongMessages(event: KeyboardEvent<HTMLElement>): void {
  const { key, currentTarget: message, target } = event;
  if (key === 'ArrowUp' || key === 'ArrowDown') {
    event.preventDefault();
    const all = messages();
    all.at((all.indexOf(message) + (key === 'ArrowUp' ? -1 : 1)) % all.length)?.focus();
  } else if (key === 'ArrowLeft' || key === 'ArrowRight') {
    (target === message ? message.querySelector<HTMLElement>('.btn-resend') : message)?.focus();
  } else if (key === 'Tab' && event.shiftKey) {
    event.preventDefault();
    focusNavigation();
  }
}
