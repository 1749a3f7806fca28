/*
 * Emotion classes for the table, its header, rows and pager. Row height, row padding and minimum
 * column width come from CSS variables that the table component sets inline on its root element,
 * so one set of static classes serves each density and overflow mode.
 */
import { css } from '@emotion/css';
import { AnalyticsThemeTokens as analytics } from '../theme/analytics-tokens';
import { colours } from '../theme/colours';
import { subtleBorder } from '../theme/design-tokens';

export const table = css({ ...analytics.analyticsBody, color: analytics.analyticsTextBlack8 });
/**
 * Children grow to their content's minimum width, so header and rows scroll sideways together.
 */
export const scrollingSideways = css({ overflowX: 'auto', '& > *': { minWidth: 'min-content' } });

/**
 * Shared by header and body cells: different padding or minimum width would put the columns out of
 * line.
 */
const cellBase = { display: 'flex', alignItems: 'center', minWidth: 'var(--column-min-width)', padding: '0 8px' };

export const headerRow = css({
  display: 'flex',
  padding: '0 2px',
  borderTop: subtleBorder,
  background: colours.background.defaultPage,
  color: analytics.analyticsTextBlack5,
  ...analytics.analyticsCaptionReg,
  fontWeight: 500,
});
/**
 * Goes with the row padding of 0 that the table sets for the same prop; otherwise both are 2
 * pixels.
 */
export const sortableHeaderRow = css({ padding: 0, borderTop: 0 });
/**
 * The offset from the top is set inline. The z-index is needed because the rows are positioned too
 * and come later.
 */
export const stickyHeader = css({ position: 'sticky', zIndex: 1, borderBottom: subtleBorder });

export const headerCell = css({
  ...cellBase,
  gap: 6,
  height: 40,
  '&[aria-sort]': { background: colours.background.hovered },
});
export const title = css({ '&[role="button"]': { cursor: 'pointer' } });
/** Up to the next column's own padding. */
export const leftAligned = css({ marginRight: -8 });
export const rightAligned = css({ flex: 1, marginLeft: -8, textAlign: 'right' });
export const sortedTitle = css({ color: analytics.analyticsTextBlack8, fontWeight: 700 });

export const body = css({ position: 'relative', display: 'flex', flexDirection: 'column' });
/**
 * A flex child won't shrink below its content by default; the zero minimum lets it scroll inside
 * the height limit set on the body.
 */
export const scroller = css({ height: 'auto', minHeight: 0, overflowY: 'auto', outlineOffset: 0 });

export const row = css({
  position: 'relative',
  display: 'flex',
  minHeight: 'var(--row-height)',
  padding: '0 var(--row-padding)',
  borderTop: subtleBorder,
  '&:hover': { background: colours.background.defaultPage },
});
/**
 * Opacity keeps the icon's space, so nothing shifts on hover, and focus inside the row reveals it
 * as well.
 */
export const iconsOnHover = css({ '& [data-qa="row"]:not(:hover, :focus-within) .hidden-icon': { opacity: 0 } });
export const cell = css(cellBase);
export const noResults = css({
  padding: analytics.analyticsRegular,
  borderTop: subtleBorder,
  color: analytics.analyticsTextBlack5,
  textAlign: 'center',
});

export const pager = css({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'flex-end',
  gap: analytics.analyticsXSmall,
  padding: `${analytics.analyticsSmall} 0`,
  '& #rows-per-page-dropdown-wrapper': { color: analytics.analyticsPrimaryDefault },
  '& > #pagination-total-rows': { marginRight: analytics.analyticsRegular },
});
/**
 * Applied after the pager class, so its padding replaces the one there.
 */
export const fixedPager = css({
  position: 'fixed',
  right: 0,
  bottom: 0,
  padding: '8px 24px',
  background: analytics.analyticsWhite,
});
