/*
 * Styles the metric cards: a tall upper part with a large figure and its label, and a low strip
 * below it for the secondary line. The card's hidden overflow clips the strip's background to the
 * rounded corners.
 */
import { css } from '@emotion/css';
import { colours, subtleBorder } from '../../ui';

export const card = css({
  position: 'relative',
  overflow: 'hidden',
  border: subtleBorder,
  borderRadius: 'var(--radius-large)',
});
export const major = css({ height: 130, padding: '18px 12px 0', textAlign: 'center' });
export const figure = css({
  display: 'block',
  fontSize: 48,
  fontWeight: 600,
  lineHeight: '60px',
  letterSpacing: '-0.02em',
});
export const label = css({ color: colours.text.muted, font: 'var(--font-lead)' });

/**
 * The fixed 40px leaves room for two of the 17px lines that longest wraps to, 34px in all.
 */
export const minor = css({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  height: 40,
  padding: '0 12px',
  borderTop: subtleBorder,
  background: colours.background.defaultPage,
  color: colours.text.muted,
});

export const strong = css({ color: colours.text.default, fontWeight: 600 });

/** In a narrow tile the queue's name takes a line of its own. */
export const longest = css({
  display: 'flex',
  flexWrap: 'wrap',
  justifyContent: 'center',
  columnGap: 20,
  minWidth: 0,
  lineHeight: '17px',
});
