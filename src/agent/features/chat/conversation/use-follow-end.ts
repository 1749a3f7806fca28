import { useLayoutEffect, useRef } from 'react';

const slack = 8;

/**
 * Keeps a scrolling element at its end while its one child grows, until the reader scrolls up.
 * A change of `jumpAt` goes to the end in any case.
 */
export function useFollowEnd(jumpAt: string | undefined) {
  const ref = useRef<HTMLDivElement>(null);
  const isFollowing = useRef(true);

  useLayoutEffect(() => {
    const scroller = ref.current;
    if (!scroller?.firstElementChild) return;
    let top = 0;
    function onScroll(this: HTMLElement) {
      // Lines that came since the last jump leave a gap too; only a move upwards is the reader's.
      if (this.scrollHeight - this.clientHeight - this.scrollTop <= slack) isFollowing.current = true;
      else if (this.scrollTop < top) isFollowing.current = false;
      top = this.scrollTop;
    }
    const sizes = new ResizeObserver(() => {
      if (isFollowing.current) scroller.scrollTop = scroller.scrollHeight;
    });
    sizes.observe(scroller);
    sizes.observe(scroller.firstElementChild);
    scroller.addEventListener('scroll', onScroll);
    return () => {
      sizes.disconnect();
      scroller.removeEventListener('scroll', onScroll);
    };
  }, []);

  useLayoutEffect(() => {
    if (!jumpAt || !ref.current) return;
    isFollowing.current = true;
    ref.current.scrollTop = ref.current.scrollHeight;
  }, [jumpAt]);

  return ref;
}
