/*
 * Calls the handler when a pointer goes down outside the element, for as long as `enabled` holds.
 */
import { type RefObject, useEffect, useEffectEvent } from 'react';

export function usePressOutside(ref: RefObject<HTMLElement | null>, enabled: boolean, handler: () => void): void {
  // An effect event sees the latest handler, so a new one on each render doesn't subscribe again.
  const onPress = useEffectEvent(({ target }: Event) => {
    if (!ref.current?.contains(target as Node)) handler();
  });
  useEffect(() => {
    if (!enabled) return;
    // The capture phase hears a press even if an element below stops its propagation.
    document.addEventListener('pointerdown', onPress, true);
    return () => document.removeEventListener('pointerdown', onPress, true);
  }, [enabled]);
}
