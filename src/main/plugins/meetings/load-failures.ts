/*
 * Merges four signs of a meeting window that can't work into one stream: a response other than
 * 200, a failed load, a lost page process, and silence past the time limit. Each logs its own
 * details, and the first ends the stream.
 */
import { filter, map, merge, type Observable, startWith, take, takeUntil, tap, timer, withLatestFrom } from 'rxjs';
import { createUrlObject } from '#shared/addresses/create-url-object';
import { withoutQuery } from '#shared/addresses/without-query';
import type { Logger } from '#shared/logging/prefixed-logger';
import type { AppWindow } from '../../window/app-window';

/**
 * Counted from the subscription to the stream, not from the start of the load.
 */
const loadLimitMs = 30_000;
const cancelledLoad = -3;

function isSameHost(url: string, loginUrl: string, logger: Logger): boolean {
  const [one, other] = [url, loginUrl].map((address) => createUrlObject(address)?.host.replace('www.', ''));
  if (one !== undefined && other !== undefined) return one === other;
  logger.warn('Unable to compare URL hosts', { url: withoutQuery(url), loginUrl: withoutQuery(loginUrl) });
  return false;
}

/** Emits once, when the window can't show its meeting. Its page draws the title bar, so it couldn't even be closed. */
export function loadFailure$(
  window: AppWindow,
  ready$: Observable<unknown>,
  loginUrl: string,
  logger: Logger,
): Observable<unknown> {
  const refused$ = window.didNavigate$.pipe(
    filter(({ event: [, , code] }) => code !== 200),
    tap(({ event: [, url, code, status] }) =>
      logger.error('Meeting window failed to load', { code, url: withoutQuery(url), status }),
    ),
  );
  // Needs its starting value: withLatestFrom would drop failures until ready$ had emitted.
  const isRunning$ = ready$.pipe(
    take(1),
    map(() => true),
    startWith(false),
  );
  const failed$ = window.didFailLoad$.pipe(
    withLatestFrom(isRunning$),
    filter(([{ event }, isRunning]) => {
      const [, code, description, url, isMainFrame] = event;
      // A cancelled load leaves the page standing; any other of the main frame shows the browser's error page.
      const isVital = !url || isMainFrame || (!isRunning && isSameHost(url, loginUrl, logger));
      // Before the page is ready, a failed frame from the login address's host counts as well;
      // afterwards only the main frame does, or a failure that names no address.
      const counts = isVital && code !== cancelledLoad;
      const details = { code, description, url: withoutQuery(url) };
      if (counts) logger.error('Meeting window loading failed', details);
      else logger.warn('Meeting window failed to load external resource', details);
      return counts;
    }),
  );
  const crashed$ = window.renderProcessGone$.pipe(
    tap(({ event: [, details] }) => logger.error("The meeting window's page process is gone", details)),
  );
  // An answer in time cancels the timer, so this sign concerns only the start.
  const silent$ = timer(loadLimitMs).pipe(
    takeUntil(ready$),
    tap(() => logger.error('Meeting window loading failed', { description: 'No answer', url: withoutQuery(loginUrl) })),
  );
  // Taking one unsubscribes from the other three, so a later sign is neither logged nor emitted.
  return merge(refused$, failed$, crashed$, silent$).pipe(take(1));
}
