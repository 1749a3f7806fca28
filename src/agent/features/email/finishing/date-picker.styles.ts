/*
 * Emotion classes for the date picker: one for the field with its calendar icon, one for the
 * floating calendar, which restyles react-calendar through that library's class names.
 */
import { css } from '@emotion/css';
import { subtleBorder } from '../../../ui';

export const picker = css({
  position: 'relative',
  width: 200,
  input: { cursor: 'pointer', '&[aria-expanded="true"]': { borderColor: 'var(--input-border-focused)' } },
  'label > svg': { position: 'absolute', right: 10, bottom: 8, color: 'var(--icon-default)', pointerEvents: 'none' },
});

/**
 * Each extra & adds one class to the specificity of a selector. The rule for an enabled, hovered
 * button weighs one class, two pseudo-classes and an element, so the chosen day needs &&&, four
 * classes with its own, to keep its background under the pointer; with && it would lose.
 */
export const popup = css({
  zIndex: 1,
  width: 368,
  padding: 12,
  border: subtleBorder,
  borderRadius: 'var(--radius-large)',
  background: 'var(--bg-default-component)',
  boxShadow: 'var(--shadow-floating)',
  outline: 'none',
  button: {
    height: 34,
    padding: 0,
    border: '1px solid transparent',
    borderRadius: 'var(--radius-medium)',
    background: 'none',
    outlineOffset: -2,
    '&:enabled': { cursor: 'pointer' },
    '&:enabled:hover': { background: 'var(--bg-hovered)' },
    '&:disabled': { color: 'var(--text-disabled)' },
  },
  '.react-calendar__navigation': { display: 'flex', '& > button': { minWidth: 34 } },
  '&& .react-calendar__navigation__label': { color: 'inherit', fontWeight: 600 },
  '.react-calendar__month-view__weekdays': {
    padding: '4px 0',
    color: 'var(--text-muted)',
    font: 'var(--font-caption)',
    textAlign: 'center',
    abbr: { textDecoration: 'none' },
  },
  '.react-calendar__tile': { position: 'relative', abbr: { display: 'none' } },
  '&& .react-calendar__tile--now': { borderColor: 'var(--border-main)' },
  '&&& .react-calendar__tile--active': {
    background: 'var(--btn-bg-default)',
    color: 'var(--text-inverted)',
    outlineColor: 'currentColor',
    outlineOffset: -4,
  },
});
