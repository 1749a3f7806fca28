import { css } from '@emotion/css';
import { subtleBorder } from '../../../ui';

const isFluid = '[width$="%"], [style*="width: 100%"]';

/** The toolbar comes last for the keyboard, and first for the eye. */
export const frame = css({ display: 'flex', flexDirection: 'column-reverse' });

export const body = css({
  // Nothing that a sender wrote can paint outside this box, not even with a fixed position.
  contain: 'paint',
  overflowX: 'auto',
  '.ProseMirror': { padding: 20, outline: 'none', overflowWrap: 'anywhere', userSelect: 'text' },
  '.ProseMirror[contenteditable="true"]': { minHeight: 240 },
  // A quote can't cover what is typed above it, and is not painted anew at each key.
  '.ProseMirror > blockquote': { contain: 'paint !important', overflowX: 'auto' },
  // The places for a caret around pictures and breaks would show as empty lines.
  '[contenteditable="false"] :is(img.ProseMirror-separator, .ProseMirror-trailingBreak:not(:only-child))': {
    display: 'none !important',
  },
  '&:has(.ProseMirror:focus-visible)': {
    borderRadius: '0 0 var(--radius-large) var(--radius-large)',
    outline: '2px solid var(--input-border-focused)',
    outlineOffset: -2,
  },
  ':where(h1, h2, h3, hr, b, strong, label)': { all: 'revert' },
  ':where(a)': { color: 'var(--text-link)', fontWeight: 500 },
  ':where(img)': { maxWidth: '100%', objectFit: 'contain' },
  ':where(td, th)': { overflowWrap: 'break-word' },
  [`:is(table, col, td, th):not(${isFluid})`]: { width: 'auto !important' },
});

export const toolbar = css({
  position: 'sticky',
  top: 0,
  zIndex: 1,
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: '4px 8px',
  padding: '6px 16px',
  borderBlock: subtleBorder,
  background: 'var(--bg-default-component)',
});

export const group = css({ display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: 4 });
export const divider = css({ height: 16, marginInline: 4, borderLeft: subtleBorder });

export const templates = css({
  zIndex: 2,
  maxWidth: 400,
  maxHeight: 280,
  padding: 4,
  overflow: 'auto',
  border: subtleBorder,
  borderRadius: 'var(--radius-large)',
  background: 'var(--bg-default-component)',
  boxShadow: 'var(--shadow-floating)',
  outline: 'none',
  button: { minHeight: 32 },
});
