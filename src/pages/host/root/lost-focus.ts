const regions = 'li, section, main, [role="group"]';

/**
 * When the focused element leaves the page, the keyboard goes on from the closest region that is still there, and not
 * from the page's start. Not from a neighbouring button: a second Enter on "Answer" would hang up. An element that only
 * moves, as a chat does with each message, gets the focus back.
 */
export function keepLostFocus(root: HTMLElement): void {
  root.addEventListener('focusout', ({ target, relatedTarget }) => {
    if (relatedTarget || !(target instanceof HTMLElement) || target.closest('[data-minds-focus]')) return;
    // The event comes while the element is still in its place.
    const around: HTMLElement[] = [];
    for (let at = target.parentElement; at; at = at.parentElement) if (at.matches(regions)) around.push(at);
    let isTaken = false;
    const changes = new MutationObserver((records) => {
      isTaken ||= records.some(({ removedNodes }) => [...removedNodes].some((node) => node.contains(target)));
    });
    changes.observe(root, { childList: true, subtree: true });

    // By then, a page that knows a better place has taken the focus there.
    setTimeout(() => {
      changes.disconnect();
      if (!isTaken || document.activeElement !== document.body) return;
      if (target.isConnected) target.focus({ preventScroll: true });
      else focusRegion(around.find((element) => element.isConnected) ?? root.querySelector('main'));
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
