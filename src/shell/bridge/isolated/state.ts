import type { MainProcess } from './main-process';

/** Tells when the page can take messages, what its title is, and when its window may have changed. */
export function reportState(main: MainProcess): void {
  let title = '';
  function reportTitle(): void {
    if (document.title === title) return;
    title = document.title;
    main.post({ type: 'title', title });
  }

  // By now the page's scripts have run and added their listeners. A load that is stopped skips DOMContentLoaded.
  const started = new AbortController();
  function start(event: Event): void {
    if (!event.isTrusted || (event.type === 'readystatechange' && document.readyState !== 'complete')) return;
    started.abort();
    main.post({ type: 'listening' });
    reportTitle();
    if (!document.head) return;
    new MutationObserver(reportTitle).observe(document.head, { subtree: true, childList: true, characterData: true });
  }
  for (const type of ['DOMContentLoaded', 'readystatechange']) {
    addEventListener(type, start, { capture: true, signal: started.signal });
  }

  for (const type of ['resize', 'visibilitychange']) {
    addEventListener(type, (event) => event.isTrusted && main.post({ type: 'state-hint' }), true);
  }
}
