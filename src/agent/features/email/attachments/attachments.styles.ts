/*
 * Emotion classes for the attachment lists and their tiles. `wrapping` is the scrolling list
 * itself; `outgoing` limits the height of the list it is set on, while `received` goes around a
 * list and limits the `ul` inside it. A tile is a positioned row, over which the remove button and
 * the upload veil are laid. Its state and parts are found by plain class names such as `invalid`,
 * `icon` and `error-message`, which the markup must set beside the generated ones.
 */
import { css } from '@emotion/css';
import { subtleBorder } from '../../../ui';

/**
 * In the list, this has to be the colour behind it, or the covers would show as stripes.
 */
const cover = 'var(--bg-default-component)';

/** The shades show only at an edge beyond which there is more: the covers scroll away with the content. */
export const wrapping = css({
  display: 'flex',
  flexWrap: 'wrap',
  gap: 12,
  margin: 0,
  overflowY: 'auto',
  listStyle: 'none',
  background: `linear-gradient(${cover} 50%, transparent) top / 100% 24px no-repeat local,
    linear-gradient(transparent, ${cover} 50%) bottom / 100% 24px no-repeat local,
    linear-gradient(var(--gray-3), transparent) top / 100% 8px no-repeat,
    linear-gradient(transparent, var(--gray-3)) bottom / 100% 8px no-repeat`,
});

export const received = css({
  padding: '12px 20px 16px',
  borderBottom: subtleBorder,
  ul: { maxHeight: 142, marginTop: 8, padding: 0 },
});
export const outgoing = css({ maxHeight: 192, padding: '8px 20px 12px' });

export const tile = css({
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  height: 52,
  padding: '0 8px',
  border: subtleBorder,
  borderRadius: 'var(--radius-medium)',
  '&.invalid': { borderColor: 'var(--border-error)', background: 'var(--red-1)' },
  '.icon': { display: 'flex', color: 'var(--icon-main)' },
  '&.invalid :is(.icon, .error-message)': { color: 'var(--text-error)' },
});

/**
 * Without the zero minimum, a long name would widen the tile's content instead of being cut.
 */
export const info = css({ display: 'grid', flex: 1, minWidth: 0, gridTemplateColumns: 'minmax(0, 1fr)' });
export const name = css({ display: 'flex', fontWeight: 500, whiteSpace: 'pre' });
/**
 * Does not shrink beside the name, yet a very long extension gets half of the width at most.
 */
export const extension = css({ flex: 'none', maxWidth: '50%', overflow: 'hidden' });

/**
 * Transparent, not removed: the button can still take the focus, which then shows it.
 */
export const shownOnApproach = css({ opacity: 0, 'li:is(:hover, :focus-within) > &': { opacity: 1 } });

/**
 * The doubled selector outranks single-class rules of the button itself.
 */
export const remove = css({
  '&&': {
    position: 'absolute',
    top: -8,
    right: -8,
    zIndex: 1,
    border: subtleBorder,
    borderRadius: '50%',
    background: cover,
  },
});

/**
 * Reaches one pixel over the tile's border. A circle's stroke begins at three o'clock, so the turn
 * makes it begin at the top.
 */
export const uploading = css({
  position: 'absolute',
  inset: -1,
  display: 'grid',
  placeItems: 'center',
  borderRadius: 'inherit',
  background: 'rgb(0 0 0 / 40%)',
  svg: { boxSizing: 'content-box', border: '2px solid white', borderRadius: '50%', rotate: '-90deg' },
  circle: { transition: 'stroke-dasharray 0.3s' },
});
