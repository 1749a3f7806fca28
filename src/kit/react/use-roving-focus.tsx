import { type RefObject, useEffect, useEffectEvent, useState } from 'react';

const steps: Record<'horizontal' | 'vertical' | 'both', Record<string, number>> = {
  horizontal: { ArrowLeft: -1, ArrowRight: 1 },
  vertical: { ArrowUp: -1, ArrowDown: 1 },
  both: { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -1, ArrowDown: 1 },
};

interface RovingFocusOptions {
  ref: RefObject<HTMLElement | null>;
  selector: string;
  /** Where the index starts. Nothing takes the focus before a key is pressed. */
  autoFocusIndex?: number;
  loop?: boolean;
  orientation?: keyof typeof steps;
}

/** The arrow keys move the focus among the matching elements of a container. */
export function useRovingFocus({ ref, selector, autoFocusIndex = 0, loop, orientation = 'both' }: RovingFocusOptions) {
  const [focusedIndex, setFocusedIndex] = useState(autoFocusIndex);

  const move = useEffectEvent((event: KeyboardEvent) => {
    const step = steps[orientation][event.key];
    const items = [...(ref.current?.querySelectorAll<HTMLElement>(selector) ?? [])];
    if (!step || items.length === 0 || event.altKey || event.ctrlKey || event.metaKey) return;
    event.preventDefault();
    const current = items.findIndex((item) => item.contains(document.activeElement));
    const wanted = (current < 0 ? focusedIndex : current) + step;
    const next = loop ? (wanted + items.length) % items.length : Math.max(0, Math.min(wanted, items.length - 1));
    // Focus first: a blur handler of the caller may set the index too.
    items[next]?.focus();
    setFocusedIndex(next);
  });

  // After every render, since the container may appear later than the hook.
  useEffect(() => {
    const container = ref.current;
    container?.addEventListener('keydown', move);
    return () => container?.removeEventListener('keydown', move);
  });

  return { focusedIndex, setFocusedIndex };
}
