/*
 * Styles for a tab in the navigation bar. The `data-qa-active` attribute that `NavTab` sets also
 * drives the text colour and the underline, so it is more than a hook for tests.
 */
import { css } from '@emotion/css';
import { designTokens } from '../theme/design-tokens';
import { focusRing } from '../theme/focus-ring';

const { colours } = designTokens;

/**
 * `minWidth: 0` on the tab and its link lets a long name be cut off. The doubled `&&` outranks
 * single-class rules on the link.
 */
export const tab = css({
  position: 'relative',
  display: 'flex',
  flexShrink: 2,
  alignSelf: 'stretch',
  minWidth: 0,
  maxWidth: 400,
  color: colours.text.muted,
  font: 'var(--font-subheading)',
  '&:hover, &[data-qa-active="true"]': { color: colours.text.default },
  '&[data-qa-active="true"]::after': {
    content: '""',
    position: 'absolute',
    inset: 'auto 8px 0',
    borderBottom: `2px solid ${colours.border.selected}`,
  },
  '&& > a': {
    display: 'flex',
    alignItems: 'center',
    gap: 4,
    minWidth: 0,
    minHeight: 40,
    padding: '0 8px',
    borderRadius: 6,
    cursor: 'pointer',
    '&:focus-visible': focusRing(designTokens.focusDoubleBoxShadowInset),
  },
});

/**
 * Must come after `tab` in `cx` to override its shrinking.
 */
export const unshrinking = css({ flexShrink: 0 });
export const arrow = css({ alignSelf: 'center', color: colours.icon.disabled });
export const subname = css({ fontWeight: 400 });
