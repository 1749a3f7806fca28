import type { KeyboardEvent } from 'react';

function onKeys(keys: string[]) {
  return <Target extends Element>(handler: (event: KeyboardEvent<Target>) => void) =>
    (event: KeyboardEvent<Target>): void => {
      if (!keys.includes(event.key)) return;
      if (event.currentTarget instanceof HTMLAnchorElement) event.preventDefault();
      handler(event);
    };
}

/** For elements that act as buttons without being buttons. */
export const onActivationKey = onKeys(['Enter', ' ']);

export const onOpenKey = onKeys(['Enter', ' ', 'ArrowDown']);

/** Spends the key, so that it neither scrolls the page nor clicks what takes the focus next. */
export function consuming(action: () => void) {
  return (event: KeyboardEvent): void => {
    event.preventDefault();
    action();
  };
}
