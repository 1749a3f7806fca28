import { type RefObject, useEffect, useState } from 'react';
import { isTextField } from '#kit/held-enter';

export enum FocusTargetId {
  ChatNavigationWrapper = 'chat-navigation-wrapper',
  NavTabs = 'navTabs',
}

const workplaces = 'iframe, [role="listbox"], [role="menu"], [aria-expanded="true"], [aria-modal="true"]';
const unawareMs = 1000;

/**
 * Focuses what appeared by itself, unless the user is typing or choosing. For a second a button then ignores Enter and
 * Space, which were meant for what had the focus before. As a `ref`, it serves what takes the focus when first shown.
 */
export function offerFocus(element: HTMLElement | null | undefined): void {
  const current = document.activeElement;
  if (!element || element === current || isTextField(current) || current?.closest(workplaces)) return;
  element.focus();
  if (isTextField(element)) return;
  const ignore = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' && event.key !== ' ') return;
    event.preventDefault();
    event.stopPropagation();
  };
  element.addEventListener('keydown', ignore, { capture: true, signal: AbortSignal.timeout(unawareMs) });
}

/** For a button that is pressed in passing: after a click, the cursor is still in the text that is being written. */
export const leaveFocus = (press: Pick<Event, 'preventDefault'>) => press.preventDefault();

export function focusSelectedTab(id: string): void {
  const tabs = document.getElementById(id)?.querySelector('[role="tablist"]');
  tabs?.querySelector<HTMLElement>('[aria-selected="true"]')?.focus();
}

export function useFocusState(ref: RefObject<HTMLElement | null>, initial = false): boolean {
  const [focused, setFocused] = useState(initial);

  // After every render, since the reference may then name another element.
  useEffect(() => {
    const element = ref.current;
    const follow = ({ type }: Event) => setFocused(type === 'focus');
    element?.addEventListener('focus', follow);
    element?.addEventListener('blur', follow);
    return () => {
      element?.removeEventListener('focus', follow);
      element?.removeEventListener('blur', follow);
    };
  });

  return focused;
}
