/*
 * Wraps content in a div whose scrollbars are drawn by PerfectScrollbar. The layout effect builds
 * one scrollbar instance when the div appears, hands the element to the caller and listens for
 * scroll and resize events; its cleanup undoes all of that. A second effect runs after each render
 * and fits the rails to the content as it now is. Both effects share the instance through a ref,
 * and listeners read the current props through an effect event, so new callbacks need no new
 * scrollbar.
 */
import { cx } from '@emotion/css';
import PerfectScrollbar from 'perfect-scrollbar';
import { type HTMLAttributes, type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { findChildById } from '../../model';
import * as styles from './scroll-area.styles';

interface ScrollAreaProps {
  id?: string;
  className?: string;
  /** A role or a tab stop for the element that scrolls. */
  attributes?: HTMLAttributes<HTMLElement>;
  /** Read once, when the area appears. */
  options?: PerfectScrollbar.Options;
  containerRef?: (container: HTMLElement) => void;
  scrollbar?: (scrollbar: PerfectScrollbar) => void;
  tableMode?: boolean;
  onScrollY?: () => void;
  onScrollUp?: () => void;
  onYReachEnd?: () => void;
  /** The direct child whose size decides whether a rail is needed. */
  scrollableContentId?: string;
  children?: ReactNode;
}

/**
 * Milliseconds from the first reach-end event to the one report that stands for it and those that
 * follow meanwhile.
 */
const reachEndWindow = 300;
const resizeDelay = 150;

/** The library takes a fraction of a pixel for overflow. */
function hideNeedlessRails(container: HTMLElement | null, contentId?: string): void {
  const content = container && contentId && findChildById(container, contentId);
  if (!content) return;
  // With a container 400 pixels high, content of 401 loses its rail and content of 402 keeps it.
  if (content.scrollHeight <= container.clientHeight + 1) container.classList.remove('ps--active-y');
  if (content.scrollWidth <= container.clientWidth + 1) container.classList.remove('ps--active-x');
}

export function ScrollArea(props: ScrollAreaProps) {
  const { id, className, options, tableMode, scrollableContentId, children } = props;
  const container = useRef<HTMLDivElement>(null);
  const scrollbar = useRef<PerfectScrollbar>(null);
  const latest = useEffectEvent(() => props);

  useLayoutEffect(() => {
    const element = container.current;
    if (!element) return;
    // The caller's options are spread last, so handlers or a minimum length given there replace
    // these.
    const created = new PerfectScrollbar(element, {
      handlers: ['click-rail', 'drag-thumb', 'wheel'],
      minScrollbarLength: 24,
      ...latest().options,
    });
    scrollbar.current = created;
    // The library makes its thumbs focusable; this takes them out of the tab order and hides them
    // from screen readers.
    for (const thumb of [created.scrollbarX, created.scrollbarY])
      Object.assign(thumb, { tabIndex: -1, ariaHidden: 'true' });
    latest().containerRef?.(element);

    let endTimer: ReturnType<typeof setTimeout> | undefined;
    let resizeTimer: typeof endTimer;
    const reportEnd = () => {
      endTimer = undefined;
      latest().onYReachEnd?.();
    };
    const refit = () => {
      // Must come first: the update sets the active classes again, and the next call then removes
      // those not needed.
      created.update();
      hideNeedlessRails(element, latest().scrollableContentId);
    };
    const listeners: [EventTarget, string, () => void][] = [
      [element, 'ps-scroll-y', () => latest().onScrollY?.()],
      [element, 'ps-scroll-up', () => latest().onScrollUp?.()],
      [
        element,
        'ps-y-reach-end',
        () => {
          // A running timer is kept, so events at 0, 100 and 250 ms give one call at 300 ms.
          endTimer ??= setTimeout(reportEnd, reachEndWindow);
        },
      ],
      [
        window,
        'resize',
        () => {
          // Each resize event starts the wait again, so the refit comes once the window has been
          // still for the whole delay.
          clearTimeout(resizeTimer);
          resizeTimer = setTimeout(refit, resizeDelay);
        },
      ],
    ];
    for (const [target, name, listener] of listeners) target.addEventListener(name, listener);

    return () => {
      for (const [target, name, listener] of listeners) target.removeEventListener(name, listener);
      // Without these two, a pending timer could call the caller or update a destroyed scrollbar.
      clearTimeout(endTimer);
      clearTimeout(resizeTimer);
      created.destroy();
    };
  }, []);

  // Has no dependency list on purpose of coverage: children may change size with any render.
  useEffect(() => {
    if (!scrollbar.current) return;
    scrollbar.current.update();
    hideNeedlessRails(container.current, scrollableContentId);
    props.scrollbar?.(scrollbar.current);
  });

  return (
    <div
      ref={container}
      id={id}
      className={cx('ps', styles.container, tableMode && styles.inTable, className)}
      style={{
        overflowX: options?.suppressScrollX ? 'hidden' : undefined,
        overflowY: options?.suppressScrollY ? 'hidden' : undefined,
      }}
      {...props.attributes}
    >
      {children}
    </div>
  );
}
