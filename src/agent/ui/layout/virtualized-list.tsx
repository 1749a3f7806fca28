/*
 * Shows a long list within a scroll element that the caller owns, using TanStack Virtual to work
 * out which rows are in view. The container takes the height of the whole list, so the scroll
 * range is right although few rows exist, and each row is moved to its start by a transform. Rows
 * aren't measured after rendering: the estimate is the height they get.
 */
import { css, cx } from '@emotion/css';
import { useVirtualizer, type VirtualItem, type Virtualizer } from '@tanstack/react-virtual';
import { type ReactNode, useEffect, useEffectEvent } from 'react';

/**
 * Pixels and milliseconds. Ten rows of the default size make a container 640 pixels high.
 */
export const virtualizedListDefaults = { rowSize: 64, scrollingDelay: 300 };

interface VirtualizedListProps {
  getScrollElement: () => HTMLElement | null;
  itemsCount?: number;
  estimateSize?: (index: number) => number;
  onChange?: (virtualizer: Virtualizer<HTMLElement, Element>) => void;
  itemRenderer?: (row: VirtualItem) => ReactNode;
  scrollingDelay?: number;
  horizontal?: boolean;
  containerClassName?: string[];
  itemClassName?: string[];
}

const container = css({ position: 'relative', width: '100%' });
const item = css({ position: 'absolute', top: 0, left: 0, width: '100%' });

/** Creates elements only for the rows in view. */
export function VirtualizedList({
  itemsCount = 0,
  estimateSize = () => virtualizedListDefaults.rowSize,
  itemRenderer = (row) => row.index,
  scrollingDelay = virtualizedListDefaults.scrollingDelay,
  containerClassName,
  itemClassName,
  ...options
}: VirtualizedListProps) {
  const virtualizer = useVirtualizer({
    ...options,
    count: itemsCount,
    estimateSize,
    isScrollingResetDelay: scrollingDelay,
  });
  // The library is silent when the range changes with the number of rows.
  const reportRange = useEffectEvent(() => options.onChange?.(virtualizer));
  // Runs on mount and when the count changes; other changes reach the caller through the onChange
  // passed to the library.
  useEffect(() => reportRange(), [itemsCount]);
  return (
    <div
      data-qa="virtualized-list-container"
      className={cx(container, containerClassName)}
      style={{ height: virtualizer.getTotalSize() }}
    >
      {virtualizer.getVirtualItems().map((row) => (
        <div
          key={row.key}
          data-qa="virtualized-list-item"
          className={cx(item, itemClassName)}
          style={{ height: row.size, transform: `translateY(${row.start}px)` }}
        >
          {itemRenderer(row)}
        </div>
      ))}
    </div>
  );
}
