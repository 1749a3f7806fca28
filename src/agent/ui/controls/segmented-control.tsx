/*
 * Renders a set of options as a radio group in which one is active. The active id is local state,
 * seeded by the caller and changed by a pick, which also runs the option's action. Keyboard
 * movement comes from the roving focus hook, and the focus handlers on the group keep the hook's
 * index and the single tab stop in step with the real focus.
 */
import { cx } from '@emotion/css';
import { type ReactNode, useRef, useState } from 'react';
import { useRovingFocus } from '#kit/react/use-roving-focus';
import { AriaRole } from '../accessibility/aria';
import { SmallButton } from './button';
import * as styles from './segmented-control.styles';

export interface SegmentOption {
  /**
   * The DOM id is this in lower case plus a suffix, so "All" becomes "all-filter"; ids that differ
   * only in case would collide.
   */
  id: string;
  text?: string;
  /**
   * Takes precedence over `text`.
   */
  render?: (isActive: boolean) => ReactNode;
  action: () => void;
  ariaLabel?: string;
}

interface SegmentButtonProps extends SegmentOption {
  show?: boolean;
  isActive: boolean;
  tabIndex: number;
}

export function SegmentButton({ show = true, isActive, action, text, render, ...button }: SegmentButtonProps) {
  if (!show) return null;
  return (
    <SmallButton
      {...button}
      className={cx(styles.button, styles.segmentDelimiter)}
      role={AriaRole.Radio}
      active={isActive}
      ariaChecked={isActive}
      onClick={action}
    >
      {render ? render(isActive) : text}
    </SmallButton>
  );
}

interface SegmentedControlProps {
  id: string;
  options: SegmentOption[];
  /** The option that is active at first; later only a pick changes it. */
  activeType?: string;
  ariaLabel?: string;
}

export function SegmentedControl({ id, options, activeType, ariaLabel }: SegmentedControlProps) {
  const [activeId, setActiveId] = useState(activeType);
  // The first option stands in for one that has gone, and stays active when that comes back.
  const activeIndex = Math.max(
    0,
    options.findIndex((option) => option.id === activeId),
  );
  // Setting state while rendering makes React render again at once. The new id is then found, so
  // the condition turns false and no loop arises. With ids a and c and "b" active, "a" takes over,
  // without its action being run. An empty list is left alone.
  if (options[activeIndex] && options[activeIndex].id !== activeId) setActiveId(options[activeIndex].id);

  const ref = useRef<HTMLDivElement>(null);
  const [hasFocus, setHasFocus] = useState(false);
  const { focusedIndex, setFocusedIndex } = useRovingFocus({ ref, selector: 'button', loop: true });
  // Tab enters at the active option; once inside, the tab stop travels with the focus.
  const tabStop = hasFocus ? focusedIndex : activeIndex;

  return (
    <div
      ref={ref}
      id={id}
      className={styles.group}
      role={AriaRole.RadioGroup}
      aria-label={ariaLabel}
      tabIndex={-1}
      onFocus={({ target, currentTarget }) => {
        // Focus on the group itself does not count as being inside. A move between segments fires
        // blur and then focus, so this ends as true.
        setHasFocus(target !== currentTarget);
        // The buttons are direct children, so the position in `children` equals the option's
        // index.
        setFocusedIndex([...currentTarget.children].indexOf(target));
      }}
      onBlur={() => setHasFocus(false)}
    >
      {options.map((option, index) => (
        <SegmentButton
          key={option.id}
          {...option}
          id={`${option.id.toLowerCase()}-filter`}
          isActive={index === activeIndex}
          tabIndex={index === tabStop ? 0 : -1}
          action={() => {
            setActiveId(option.id);
            option.action();
          }}
        />
      ))}
    </div>
  );
}
