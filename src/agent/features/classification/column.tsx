/*
 * Lays its children out as a one-column grid at most 692 pixels wide, centred in a full-height box
 * that scrolls; the caller's class and other props go to the grid, not to the scroller.
 */
import { css, cx } from '@emotion/css';
import type { ComponentProps } from 'react';

const scroll = css({ flex: 1, height: '100%', minHeight: 0, overflow: 'auto', scrollbarGutter: 'stable both-edges' });
const column = css({
  display: 'grid',
  gridTemplateColumns: 'minmax(0, 1fr)',
  gap: 12,
  maxWidth: 692,
  margin: '0 auto',
  padding: '20px 14px',
});

/** A scrolling column of cards in the middle of the page. */
export function CardColumn({ className, ...content }: ComponentProps<'div'>) {
  return (
    <div className={scroll} data-skip-index={0}>
      <div className={cx(column, className)} {...content} />
    </div>
  );
}
