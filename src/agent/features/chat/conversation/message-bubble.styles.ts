import { css } from '@emotion/css';
import { colours } from '../../../ui';

export const entry = css({
  display: 'grid',
  gridTemplateColumns: 'minmax(0, 1fr)',
  justifyItems: 'start',
  paddingBottom: 16,
  '&[data-side="right"]': { justifyItems: 'end' },
});

export const header = css({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  marginBottom: 2,
  color: colours.text.muted,
  font: 'var(--font-caption)',
});

const tone = (background: string, borderColor: string) => ({ background, borderColor });

export const bubble = css({
  maxWidth: '70%',
  padding: '8px 12px 6px',
  border: '1px solid',
  borderRadius: 'var(--radius-large)',
  scrollMarginBlock: 32,
  userSelect: 'text',
  '&[data-tone="customer"]': tone('var(--white-0)', 'var(--gray-2)'),
  '&[data-tone="inquiry"]': tone('var(--yellow-0)', 'var(--orange-2)'),
  '&[data-tone="failed"]': tone('var(--red-1)', 'var(--red-3)'),
  '&[data-tone="whisper"]': tone('var(--violet-1)', 'var(--violet-3)'),
  '&[data-tone="agent"]': tone(colours.background.disabled, 'var(--gray-3)'),
});

// Clipped, since stacked accents can be made to reach far over the neighbours.
export const text = css({
  overflow: 'clip',
  overflowWrap: 'anywhere',
  whiteSpace: 'pre-wrap',
  unicodeBidi: 'plaintext',
});

export const meta = css({
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  color: colours.text.muted,
  fontSize: 11,
  lineHeight: '16px',
  whiteSpace: 'nowrap',
  '[data-side="right"] &': { justifyContent: 'end' },
});
