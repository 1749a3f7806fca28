/*
 * Styles a row of segments as one bordered control. The delimiter is drawn by the later of two
 * neighbours, so a segment that is selected, hovered or focused hides its own line and the one of
 * its next sibling: with the second of three selected, both lines vanish.
 */
import { css } from '@emotion/css';
import { colours } from '../theme/colours';
import { designTokens } from '../theme/design-tokens';

const segment = colours.segmentedControl;

export const group = css({
  display: 'inline-flex',
  height: 32,
  borderRadius: designTokens.buttonBorderRadius,
  outline: 'none',
  background: segment.bgDefault,
  boxShadow: `inset 0 0 0 1px ${colours.border.neutral}`,
  verticalAlign: 'top',
});

/**
 * The doubled class selector outweighs the plain hover rule, so a selected segment keeps its
 * colours under the pointer and needs the nested hover rule to change them.
 */
export const button = css({
  background: 'transparent',
  color: segment.textDefault,
  fontWeight: 400,
  '&:hover, &:active': { borderColor: colours.border.neutral, background: segment.bgHovered },
  '&.strell-button.strell-button_active': {
    borderColor: colours.border.selected,
    background: segment.bgSelected,
    color: segment.textSelected,
    '&:hover': { background: segment.bgSelectedHovered },
  },
});

/** A line between two neighbours of which neither is selected, hovered or focused. */
export const segmentDelimiter = css({
  '--delimiter-height': '20px',
  '& + &::before': {
    content: '""',
    position: 'absolute',
    left: -1,
    width: 1,
    height: 'var(--delimiter-height)',
    background: colours.border.neutral,
    transition: 'opacity 0.3s',
  },
  '&:is(:hover, :focus-visible, [aria-checked="true"])': { '&::before, & + *::before': { opacity: 0 } },
});
