/*
 * Lays out the confirmation panels as a column in which the middle scrolls and the complete button
 * keeps its height.
 */
import { css } from '@emotion/css';
import { colours, subtleBorder } from '../../../ui';

/**
 * Without `minHeight: 0` the column, as an item of a flex box, would not shrink below its content,
 * and the stack would have no reason to scroll.
 */
export const container = css({ display: 'flex', flexDirection: 'column', gap: 20, minHeight: 0 });

/** In a low window it scrolls above the complete button. The inset leaves room for the cards' shadows. */
export const stack = css({
  display: 'grid',
  gridTemplateColumns: 'minmax(0, 1fr)',
  gridAutoRows: 'max-content',
  gap: 12,
  margin: -6,
  padding: 6,
  overflowY: 'auto',
});

export const chosen = css({ padding: '0 12px 12px', '& [role="alert"]': { margin: '4px 12px 8px' } });
/**
 * The negative margins cancel the 12px side padding of `chosen`, so the border spans the card.
 */
export const header = css({ margin: '0 -12px 8px', padding: '8px 12px', borderBottom: subtleBorder });
export const numbers = css({ display: 'flex', flexWrap: 'wrap', gap: '0 24px', padding: '0 12px 4px 64px' });

export const transferPanel = css({ padding: '16px 8px 20px', '& [role="alert"]': { margin: '12px 16px 0' } });
export const transferScrolling = css({ height: 'auto', maxHeight: 257 });
export const transferContent = css({
  display: 'grid',
  gridTemplateColumns: 'minmax(0, 1fr)',
  justifyItems: 'start',
  gap: 12,
  padding: '4px 16px',
});

export const fields = css({
  display: 'grid',
  gridTemplateColumns: 'minmax(0, 1fr)',
  gap: 12,
  width: '100%',
  overflowWrap: 'anywhere',
  '& > *': { gridTemplateColumns: 'minmax(0, 1fr)' },
  '& textarea': { height: 44, resize: 'vertical' },
});

/**
 * The doubled `&&` raises the specificity, so that the busy colours win over single-class rules of
 * the button.
 */
export const completeButton = css({
  flex: 'none',
  width: '100%',
  '&&[aria-busy="true"]': {
    background: colours.button.bgPressedDefault,
    color: colours.text.inverted,
    cursor: 'progress',
  },
  '& .circle-loader-wrapper': {
    display: 'flex',
    '& circle': { stroke: 'currentColor' },
    '& circle:first-of-type': { opacity: 0.3 },
  },
});
