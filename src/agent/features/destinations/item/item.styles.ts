/*
 * Styles the destination row and its parts: portrait, badge, name, second line and marked hits.
 * Several rules rely on the markup of the components, such as the role of the row, the class of
 * the remove button and the order of children.
 */
import { css } from '@emotion/css';
import { colours, designTokens, focusRing, virtualizedListDefaults } from '../../../ui';

/**
 * The height is the row size of the virtualized list, so the two must change together. The last
 * rule hides the remove button from sight without taking it out of the tab order, as display: none
 * would; keyboard focus brings it back.
 */
export const row = css({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  height: virtualizedListDefaults.rowSize,
  paddingInline: 12,
  borderRadius: 'var(--radius-medium)',
  '&[role="option"]': { cursor: 'pointer', userSelect: 'none' },
  '&[role="option"]:hover, &:has(.remove-button):is(:hover, :focus-within)': { background: colours.background.hovered },
  '&:has(.remove-button):has(.remove-button:hover)': { background: colours.inlineNotifications.bgFailure },
  '&:focus-visible': focusRing(designTokens.focusDoubleBoxShadowInset),
  '&:not(:hover) .remove-button:not(:focus)': {
    position: 'absolute',
    width: 1,
    height: 0,
    minHeight: 0,
    overflow: 'hidden',
    clipPath: 'inset(50%)',
  },
});

/**
 * Anchors the badge, which lies outside the avatar because the avatar cuts off whatever overflows
 * its circle.
 */
export const portrait = css({ position: 'relative', flex: 'none' });

/**
 * The border mixes from currentColor, so it follows the hue that the component sets inline.
 */
export const avatar = css({
  display: 'grid',
  placeItems: 'center',
  width: 40,
  height: 40,
  overflow: 'hidden',
  border: '1px solid color-mix(in srgb, currentColor 12%, transparent)',
  borderRadius: '50%',
  font: '600 15px / 1 var(--font-family)',
  '& > img': { width: '100%', height: '100%', objectFit: 'cover' },
});

/**
 * The ring has the colour of the background and so sets the badge off from the picture.
 */
export const badge = css({
  position: 'absolute',
  right: -1,
  bottom: -1,
  display: 'flex',
  borderRadius: '50%',
  background: colours.background.defaultComponent,
  boxShadow: `0 0 0 2px ${colours.background.defaultComponent}`,
});

/**
 * The 0 in minmax lets a long name shrink and be truncated instead of widening the row.
 */
export const text = css({ display: 'grid', flex: 1, gridTemplateColumns: 'minmax(0, 1fr)' });
export const name = css({ fontSize: 14 });

/**
 * The last child keeps its width, so the text before it gives way first. A dot precedes each later
 * child that has content; an empty presence text gets none.
 */
export const secondaryLine = css({
  display: 'flex',
  alignItems: 'center',
  color: colours.text.muted,
  '& > :last-child': { flex: 'none', maxWidth: '100%' },
  '& > * + :not(:empty)::before': {
    content: '""',
    display: 'inline-block',
    width: 3,
    height: 3,
    marginInline: 8,
    borderRadius: '50%',
    background: 'currentColor',
    verticalAlign: 'middle',
  },
});

/**
 * The extra margin groups each icon with its text: 6 pixels between the two, 12 before the next
 * icon.
 */
export const details = css({
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  minWidth: 0,
  '& > svg': { flex: 'none', color: 'var(--gray-5)' },
  '& > span + svg': { marginInlineStart: 6 },
});

/**
 * Replaces the browser's own mark background with weight and the default text colour, which stands
 * out on the muted line.
 */
export const mark = css({ background: 'transparent', color: colours.text.default, fontWeight: 600 });
