import { css } from '@emotion/css';
import { designTokens } from './design-tokens';

/** Forced colours drop the shadow and show the transparent outline. */
export const focusRing = (boxShadow: string) => ({ outline: '2px solid transparent', boxShadow });

export const focusRingClass = css({
  '&:focus-visible': { zIndex: 0, ...focusRing(designTokens.focusDoubleBoxShadow) },
});

/** For a `ref` callback that is made anew at each render, so that the ring follows `disabled`. */
export function applyFocusRing(element: Element | null | undefined): void {
  element?.classList.toggle(focusRingClass, !element.hasAttribute('disabled'));
}
