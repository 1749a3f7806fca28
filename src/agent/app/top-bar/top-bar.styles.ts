/*
 * Holds the Emotion classes of the top bar.
 */
import { css } from '@emotion/css';
import { colours, subtleBorder } from '../../ui';

export const banner = css({
  position: 'relative',
  zIndex: 100,
  borderBottom: subtleBorder,
  background: colours.background.defaultComponent,
});

/** In a narrow window the status controls take a second line rather than squeeze the tabs. */
export const bar = css({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  columnGap: 12,
  padding: '0 24px 0 16px',
});

/**
 * The row itself can take the focus, and the browser would otherwise draw an outline around all of
 * it.
 */
export const tabRow = css({ maxWidth: '100%', outline: 'none' });
export const tabs = css({ display: 'flex', minWidth: 0, height: 48 });
export const home = css({ flexShrink: 0 });

/**
 * The automatic left margin takes up the free space and so pushes the controls to the right end of
 * their line.
 */
export const status = css({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  minWidth: 0,
  minHeight: 48,
  marginLeft: 'auto',
});
export const chatIntake = css({ maxWidth: 450 });
export const version = css({ fontWeight: 400 });
