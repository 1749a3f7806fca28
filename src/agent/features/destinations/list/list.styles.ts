/*
 * Styles the search bar and the list panel below it so that they look like one card: the bar
 * rounds the upper corners, the panel the lower ones, and the panel has no top border.
 */
import { css } from '@emotion/css';
import { colours, subtleBorder } from '../../../ui';

export const bar = css({
  display: 'grid',
  flex: 'none',
  gridTemplateColumns: 'minmax(0, 1fr)',
  justifyItems: 'start',
  gap: 12,
  padding: '20px 24px 16px',
  borderBottom: subtleBorder,
  borderRadius: 'var(--radius-large) var(--radius-large) 0 0',
  '& > [role="radiogroup"]': { maxWidth: '100%' },
});

/**
 * The input's padding keeps text clear of the icon and the button laid over it. Clicks on the icon
 * pass through to the input.
 */
export const searchBox = css({
  position: 'relative',
  width: '100%',
  '& > input': { paddingInline: '36px 40px' },
  '& > svg, & > button': { position: 'absolute', top: '50%', translate: '0 -50%' },
  '& > svg': { left: 12, color: colours.icon.default, pointerEvents: 'none' },
  '& > button': { right: 4 },
});

/**
 * Without minHeight 0 the panel would grow with its content instead of letting it scroll inside.
 */
export const panel = css({
  flex: 1,
  minHeight: 0,
  padding: '8px 0',
  overflow: 'hidden',
  borderTop: 0,
  borderRadius: '0 0 var(--radius-large) var(--radius-large)',
});

export const scrolling = css({ paddingInline: 12 });
export const placeholder = css({ display: 'grid', placeItems: 'center', height: '100%' });
