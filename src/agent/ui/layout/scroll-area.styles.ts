import { css } from '@emotion/css';

const engaged = '&:is(:hover, :focus, .ps--clicking) > *';

/** The container scrolls natively, for keyboard and touch; the library draws the rails over it. */
export const container = css({
  position: 'relative',
  height: '100%',
  overflow: 'auto',
  overflowAnchor: 'none',
  scrollbarWidth: 'none',
  outlineOffset: -2,

  '& > .ps__rail-x, & > .ps__rail-y': {
    position: 'absolute',
    display: 'none',
    '& > *': {
      position: 'absolute',
      borderRadius: 6,
      outline: 'none',
      background: 'var(--gray-4)',
      transition: 'width 0.2s, background-color 0.2s',
      forcedColorAdjust: 'none',
    },
  },
  '&.ps--active-x > .ps__rail-x, &.ps--active-y > .ps__rail-y': { display: 'block' },
  '& > .ps__rail-x': { bottom: 0, height: 10, '& > *': { bottom: 2, height: 4 }, [engaged]: { height: 6 } },
  '& > .ps__rail-y': {
    right: 0,
    width: 10,
    opacity: 0.6,
    '& > *': { right: 2, width: 4 },
    [engaged]: { width: 6, background: 'var(--gray-5)' },
  },
});

/** The rails lie against the table's body, which doesn't scroll, so they must not follow the content. */
export const inTable = css({
  position: 'static',
  '& > .ps__rail-x': { left: '0 !important', bottom: '0 !important' },
  '& > .ps__rail-y': { top: '0 !important', right: '0 !important' },
});
