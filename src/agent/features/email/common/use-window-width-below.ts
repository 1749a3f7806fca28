/*
 * Renders a component anew only when the window's width crosses the limit, not at each resize.
 */
import { useSyncExternalStore } from 'react';

function onResize(listener: () => void) {
  addEventListener('resize', listener);
  return () => removeEventListener('resize', listener);
}

export function useWindowWidthBelow(width: number): boolean {
  return useSyncExternalStore(onResize, () => innerWidth < width);
}
