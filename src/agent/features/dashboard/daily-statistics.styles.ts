/*
 * Emotion class names for the averages, totals and counters of the daily statistics, created once
 * when the module loads.
 */
import { css } from '@emotion/css';
import { colours, subtleBorder } from '../../ui';

/**
 * The side padding grows with the width: none up to 540px, (700 - 540) / 4 = 40px at 700px, and
 * 60px from 780px on.
 */
export const panel = css({ display: 'grid', gap: 48, padding: '16px clamp(0px, (100% - 540px) / 4, 60px) 24px' });

/**
 * The zero minimum lets a column shrink below the width of its content, so all stay equally wide.
 */
export const columns = css({ display: 'grid', gridAutoColumns: 'minmax(0, 1fr)', gridAutoFlow: 'column', gap: 22 });
export const column = css({ borderTop: subtleBorder });

export const total = css({
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  gap: 12,
  height: 48,
  borderBottom: subtleBorder,
});
export const totalValue = css({ flex: 'none', font: 'var(--font-subheading)', fontVariantNumeric: 'tabular-nums' });

export const card = css({ position: 'relative', textAlign: 'center' });
export const figure = css({ fontSize: 32, fontWeight: 600, lineHeight: '44px', '& small': { fontSize: 17 } });
export const label = css({ color: colours.text.muted });
export const badFigure = css({ color: colours.primary.error });

export const health = css({
  height: 8,
  marginTop: 12,
  borderRadius: 4,
  background: 'var(--gray-2)',
  '&[data-qa-is-bad="true"]': { background: colours.primary.error },
});
