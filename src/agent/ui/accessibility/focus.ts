import { type RefObject, useEffect, useState } from 'react';

export { offerFocus } from '#kit/offer-focus';

export enum FocusTargetId {
  ChatNavigationWrapper = 'chat-navigation-wrapper',
  NavTabs = 'navTabs',
}

/** For a button that is pressed in passing: after a click, the cursor is still in the text that is being written. */
export const leaveFocus = (press: Pick<Event, 'preventDefault'>) => press.preventDefault();

/** As a text area's `ref`: where the keyboard leads into the text. The browser would begin before it. */
export const startAtEnd = (text: HTMLTextAreaElement | null) =>
  text?.setSelectionRange(text.value.length, text.value.length);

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
