const regions = 'li, section, main, [role="group"]';

/**
 * When the focused element leaves the page, the keyboard goes on from the closest region that is still there, and not
 * from the page's start. Not from a neighbouring button: a second Enter on "Answer" would hang up.
 */
export function keepLostFocus(root: HTMLElement): void {
  root.addEventListener('focusout', ({ target, relatedTarget }) => {
    if (relatedTarget || !(target instanceof Element) || target.closest('[data-minds-focus]')) return;
    // The event comes while the element is still in its place.
    const around: HTMLElement[] = [];
    for (let at = target.parentElement; at; at = at.parentElement) if (at.matches(regions)) around.push(at);

    // By then, a page that knows a better place has taken the focus there.
    setTimeout(() => {
      if (target.isConnected || document.activeElement !== document.body) return;
      focusRegion(around.find((element) => element.isConnected) ?? root.querySelector('main'));
    });
  });
}

function focusRegion(region: HTMLElement | null): void {
  if (!region) return;
  if (!region.hasAttribute('tabindex')) {
    region.tabIndex = -1;
    region.addEventListener('blur', () => region.removeAttribute('tabindex'), { once: true });
  }
  region.focus({ preventScroll: true });
}
