/*
 * Holds the class names of the call bar and its parties, made once when the module loads. The bar
 * wraps: the parties start from 300px and take the room that is left, while the controls keep to
 * the right end of the row they land on. Ringing is styled from one data-ringing attribute on the
 * bar, which recolours it and makes the avatars inside pulse.
 */
import { css, keyframes } from '@emotion/css';

const ring = keyframes({
  from: { boxShadow: '0 0 0 0 var(--primary-success)' },
  to: { boxShadow: '0 0 0 8px transparent' },
});

export const bar = css({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 'var(--space-2) var(--space-3)',
  padding: 'var(--space-2) var(--space-3)',
  border: '1px solid var(--border-subtle)',
  borderRadius: 'var(--radius-large)',
  background: 'var(--bg-default-component)',
  color: 'var(--text-default)',
  font: 'var(--font-body)',
  animation: 'strell-drop-in var(--duration-medium) var(--easing)',
  '&[data-ringing="true"]': {
    borderColor: 'var(--inline-notifications-border-success)',
    background: 'var(--inline-notifications-bg-success)',
  },
});

/**
 * A minWidth of 0 here and on the boxes inside lets them shrink below the width of their text.
 * Without it a long name would push the bar apart instead of being cut short.
 */
export const parties = css({
  display: 'flex',
  flex: '1 1 300px',
  alignItems: 'center',
  gap: 'var(--space-4)',
  minWidth: 0,
});

export const party = css({
  display: 'flex',
  flex: '1 1 0',
  maxWidth: 'max-content',
  alignItems: 'center',
  gap: 'var(--space-3)',
  minWidth: 0,
  '& + &': { paddingLeft: 'var(--space-4)', borderLeft: '1px solid var(--border-subtle)' },
});

export const avatar = css({
  display: 'grid',
  flex: 'none',
  placeItems: 'center',
  width: 36,
  height: 36,
  border: '1px solid color-mix(in srgb, currentColor 12%, transparent)',
  borderRadius: '50%',
  font: 'var(--font-strong)',
  userSelect: 'none',
  '[data-ringing="true"] &': { animation: `${ring} 1.5s ease-out infinite` },
});

export const lines = css({ display: 'grid', minWidth: 0 });
/**
 * Digits of equal width keep the text beside a running hold timer from shifting.
 */
export const details = css({
  color: 'var(--text-muted)',
  font: 'var(--font-caption)',
  fontVariantNumeric: 'tabular-nums',
});
export const held = css({ color: 'var(--orange-8)', fontWeight: 600 });
export const badges = css({ display: 'flex', flex: 'none', gap: 'var(--space-1)' });
export const duration = css({ font: 'var(--font-subheading)', fontVariantNumeric: 'tabular-nums' });

export const controls = css({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  justifyContent: 'flex-end',
  gap: 'var(--space-2) var(--space-3)',
  marginLeft: 'auto',
});
export const tools = css({ display: 'flex', gap: 'var(--space-1)' });
/**
 * Hidden when empty, as it would otherwise still take up a gap between the controls.
 */
export const steps = css({ display: 'flex', gap: 'var(--space-2)', '&:empty': { display: 'none' } });
export const mainButton = css({ minWidth: 112 });
