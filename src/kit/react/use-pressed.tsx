/*
 * Follows pointer events on an element and reports them as a state.
 */
import { type RefObject, useEffect, useState } from 'react';

/** True while the pointer presses the element. */
export function usePressed(ref: RefObject<HTMLElement | null>): { pressed: boolean } {
  const [pressed, setPressed] = useState(false);

  useEffect(() => {
    const element = ref.current;
    // Leaving or cancelling ends the press as releasing does. Otherwise it would stick when the
    // pointer is released outside the element.
    const follow = ({ type }: Event) => setPressed(type === 'pointerdown');
    const events = ['pointerdown', 'pointerup', 'pointerleave', 'pointercancel'];
    for (const name of events) element?.addEventListener(name, follow);
    return () => {
      for (const name of events) element?.removeEventListener(name, follow);
    };
  }, [ref]);

  return { pressed };
}
