/*
 * Styles the combobox: its trigger in several looks, the parts inside the trigger, and the list
 * with its groups. The base trigger reacts to the ARIA attributes and tab index that the component
 * sets, so changing those attributes also changes the appearance. The look and size classes are
 * meant to be merged after the base, as later styles win in `cx`.
 */
import { css } from '@emotion/css';
import { designTokens, subtleBorder } from '../theme/design-tokens';
import { focusRing } from '../theme/focus-ring';

const { colours } = designTokens;

export const wrapper = css({ position: 'relative', minWidth: 0 });

/**
 * The border is transparent here, so a look without an outline takes the same room as one that
 * colours it.
 */
export const trigger = css({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  gap: 8,
  height: 40,
  padding: '0 11px',
  border: `${designTokens.inputBorder} transparent`,
  borderRadius: designTokens.inputBorderRadius,
  outlineOffset: -1,
  userSelect: 'none',
  '&[tabindex="0"]': { cursor: 'pointer' },
  '&[aria-expanded="true"]': { outline: `2px solid ${colours.input.borderFocused}` },
  '&[role="button"]:focus-visible': focusRing(designTokens.focusTripleBoxShadow),
});

export const small = css({ height: 32 });
export const iconOnly = css({ justifyContent: 'center', width: 40, padding: 0 });
/**
 * Removes the left rounding and the border so that the trigger can sit flush against a neighbour.
 */
export const lastInGroup = css({ marginLeft: 2, border: 0, borderTopLeftRadius: 0, borderBottomLeftRadius: 0 });

export const outlined = css({
  borderColor: colours.input.borderDefault,
  background: colours.input.bgDefault,
  '&:hover': { borderColor: 'var(--gray-7)' },
});

export const bare = css({
  '&:hover': { background: colours.button.bgHoveredTransparent },
  '&[aria-expanded="true"]': { background: colours.button.bgPressedTransparent },
});

export const filled = css({
  background: colours.primary.main,
  color: colours.text.inverted,
  '&:hover': { background: colours.button.bgHoveredDefault },
  '&:active': { background: colours.button.bgPressedDefault },
});

/**
 * Has no hover or pressed rule, so the trigger does not respond to the pointer.
 */
export const filledDisabled = css({ background: 'var(--gray-2)', color: colours.text.disabled });

export const selected = css({ display: 'flex', alignItems: 'center', gap: 8, minWidth: 0 });
export const pointer = css({ display: 'flex', flex: 'none', alignItems: 'center', gap: 10 });

/**
 * In a window 600 pixels high the limit is 420 pixels; from 665 pixels up it stays at 485.
 */
export const list = css({ zIndex: 1, maxHeight: 'min(485px, 100vh - 180px)', overflowY: 'auto' });
/**
 * A group whose options are all hidden has no children and would otherwise leave an 8 pixel gap.
 */
export const group = css({ '&:not(:empty)': { padding: 4 } });
export const separated = css({ borderBottom: subtleBorder });
export const heading = css({ color: colours.text.muted, fontWeight: 600, cursor: 'default' });
export const lines = css({ display: 'grid', minWidth: 0 });
