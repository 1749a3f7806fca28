import { openEvent } from '../world-link';
import { afterPage } from './after-page';
import type { MainProcess } from './main-process';

function opensElsewhere(link: HTMLAnchorElement | HTMLAreaElement, event: MouseEvent): boolean {
  if (link.hasAttribute('download') || link.protocol === 'javascript:') return false;
  if (event.button === 1 || event.ctrlKey || event.shiftKey || event.metaKey) return true;
  const target = link.target || document.querySelector('base')?.target || '_self';
  if (['_self', '_top', '_parent', window.name].includes(target)) return false;
  return !document.querySelector(`iframe[name="${CSS.escape(target)}"]`);
}

/** The browser can't be told to refuse windows. What slips through here, the session closes. */
export function refuseNewWindows(main: MainProcess): void {
  // Not the browser's own record of activation: the shell feigns that in every page, to be asked before it closes.
  for (const type of ['pointerdown', 'keydown']) {
    addEventListener(
      type,
      (event) => event.isTrusted && !(event as KeyboardEvent).repeat && main.post({ type: 'user-action' }),
      true,
    );
  }

  addEventListener(openEvent, (event) => {
    const url = URL.parse(String((event as CustomEvent).detail), document.baseURI);
    if (url) main.post({ type: 'new-window', url: url.href });
  });

  function onClick(event: MouseEvent): void {
    const link = event
      .composedPath()
      .find((stop) => stop instanceof HTMLAnchorElement || stop instanceof HTMLAreaElement);
    if (event.defaultPrevented || event.button > 1 || !link?.href || !opensElsewhere(link, event)) return;
    event.preventDefault();
    main.post({ type: 'new-window', url: link.href });
  }
  afterPage('click', onClick);
  afterPage('auxclick', onClick);
  // A script's `click()` opens a window as well as the user's.
  addEventListener('click', (event) => event.isTrusted || onClick(event));
}
