/*
 * Builds the guest element from the options and turns its events into streams for loading and
 * failure. With custom headers the element starts on an empty page, and `loadContent` then loads
 * the real address with the headers. Each stream listens from its subscription on, so an event
 * raised earlier is lost.
 */
import { filter, fromEvent, map, merge, type Observable, Subject, take } from 'rxjs';
import { webviewInitialNavigationUrl } from '#shared/channels/web-view';
import type { GuestElement, GuestElementEvents } from '#shell/guest-element';
import type { EmbeddedContentOptions } from './embedded-content-options';

/**
 * An empty object counts as no headers, which is also the default of the builder.
 */
const hasCustomHeaders = ({ customHeaders }: EmbeddedContentOptions) => Object.keys(customHeaders).length > 0;

export function webViewEvents<Name extends keyof GuestElementEvents>(element: GuestElement, name: Name) {
  return fromEvent<GuestElementEvents[Name]>(element, name);
}

/** Hidden, and not yet in the page. */
export function createWebView(options: EmbeddedContentOptions): GuestElement {
  // The flags set by `toggleAttribute` are off by being absent, while 'data-graceful-close' holds
  // "true" or "false" as text. The additional styles are assigned last and win over the defaults,
  // `display` included.
  const element = document.createElement('shell-guest');
  element.id = options.id;
  element.setAttribute('autotest-selector', `webview-${options.selector}`);
  element.setAttribute('content-label', options.label);
  element.setAttribute('role', 'region');
  element.setAttribute('aria-label', options.label);
  element.setAttribute('src', hasCustomHeaders(options) ? webviewInitialNavigationUrl : options.url);
  // Carries the real address even when `src` is the empty page.
  element.setAttribute('preferences', `src=${options.url}`);
  element.setAttribute('data-graceful-close', String(options.gracefulClose));
  element.toggleAttribute('allowpopups', options.allowPopups);
  element.toggleAttribute('disablewebsecurity', options.disableWebSecurity);
  if (options.partitionName) element.setAttribute('partition', options.partitionName);
  // Below the kit's dialogs and the toasts.
  Object.assign(element.style, { display: 'none', position: 'absolute', zIndex: '1005' }, options.additionalStyles);
  return element;
}

/** Tells when the content's own address has loaded. With custom headers, it is this that loads it. */
export function loadContent(element: GuestElement, options: EmbeddedContentOptions): Observable<unknown> {
  // One event only: with headers, the real load finishes too, and would otherwise start itself
  // again without end.
  const finished$ = webViewEvents(element, 'load-finished').pipe(take(1));
  if (!hasCustomHeaders(options)) return finished$;

  const loaded = new Subject<void>();
  // Subscribes at once, not when the caller does, so the end of the empty page isn't missed.
  finished$.subscribe(() =>
    element.load(options.url, { headers: options.customHeaders }).then(
      () => loaded.next(),
      // `loadFailures` tells of it.
      () => {},
    ),
  );
  return loaded;
}

/**
 * Any status but 200 is a failure, a 204 as much as a 404. This holds for later navigations too,
 * not just the first.
 */
export function loadFailures(element: GuestElement): Observable<{ url: string }> {
  return merge(
    webViewEvents(element, 'load-failed'),
    webViewEvents(element, 'navigation-completed').pipe(filter(({ detail }) => detail.status !== 200)),
  ).pipe(map(({ detail }) => detail));
}
