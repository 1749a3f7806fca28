/*
 * Styles for the floating panel of a dropdown and the rows inside it. A row gets its pointer,
 * hover and selected looks from its ARIA attributes, so the markup must set `role` and
 * `aria-selected` correctly for them to show.
 */
import { css } from '@emotion/css';
import { colours } from '../theme/colours';
import { subtleBorder } from '../theme/design-tokens';

export const panel = css({
  border: subtleBorder,
  borderRadius: 8,
  background: colours.background.defaultComponent,
  boxShadow: 'var(--shadow-floating)',
  color: colours.text.default,
  font: 'var(--font-body)',
  animation: 'strell-fade-in var(--duration-fast)',
});

/**
 * The selected rule stands last because it is as specific as the hover rule: a selected row keeps
 * its background under the pointer.
 */
export const row = css({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  minHeight: 32,
  padding: '6px 8px',
  borderRadius: 'var(--radius-medium)',
  outlineOffset: -2,
  '&[role="option"]': {
    cursor: 'pointer',
    '&:hover': { background: 'var(--blue-1)' },
    '&:active': { background: colours.button.bgPressedTransparent },
  },
  '&[role="option"][aria-selected="true"]': { background: colours.background.selected },
});

export const checkMark = css({ marginLeft: 'auto', color: colours.icon.main });

/** Sets an option apart from those below it. */
export const optionDividerStyle = css({ borderBottom: subtleBorder, borderEndStartRadius: 0, borderEndEndRadius: 0 });
