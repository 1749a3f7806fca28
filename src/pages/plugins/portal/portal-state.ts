/*
 * Turns the events of embedded content into one stream of states for the portal screen. `statesOf`
 * maps the events of a single handle, and `portalStates` adds the initial "loading", the time
 * limit and the end at the first failure. A new handle replaces the listeners of the one before.
 */
import {
  bufferCount,
  concat,
  filter,
  map,
  merge,
  type Observable,
  of,
  startWith,
  switchMap,
  takeWhile,
  timer,
} from 'rxjs';
import { beginsWithAddress } from '#shared/addresses/begins-with-address';
import { PortalMessages } from '#shared/service-api/portal';
import type { EmbeddedContentHandle } from '../registry/plugin-context';

/** The failures are named like their texts. */
export type PortalState = 'loading' | 'ready' | 'FAILED' | 'TIMED_OUT' | 'CRASHED' | 'FLOODED' | 'STRAYED';

const loadingLimitMs = 20_000;
/** No user can cause that many messages in that time. */
const flood = { messages: 500, withinMs: 10_000 };

/**
 * Names the two states that are not failures, so a state added to the type counts as a failure
 * until it is excluded here.
 */
export const isFailure = (state: PortalState): boolean => state !== 'loading' && state !== 'ready';

/**
 * "STRAYED" is merged before "ready", so a foreign page that claims to be ready is turned away
 * first. Message times are taken in separate groups of 500: a group that spans 8 seconds gives
 * "FLOODED", one that spans 12 does not. The length check drops the incomplete group that
 * `bufferCount` emits at the end.
 */
function statesOf(handle: EmbeddedContentHandle, url: string, allowedOrigins: string[]): Observable<PortalState> {
  if (!handle.created) return of('FAILED');
  const as = (state: PortalState) => map(() => state);
  const { message$, crashed$, willNavigate$ } = handle;
  return merge(
    message$.pipe(
      filter(({ origin }) => !allowedOrigins.includes(origin)),
      as('STRAYED'),
    ),
    message$.pipe(
      filter(({ type }) => type === PortalMessages.Ready),
      as('ready'),
    ),
    message$.pipe(
      map(() => Date.now()),
      bufferCount(flood.messages),
      filter((times) => times.length === flood.messages && Date.now() - Math.min(...times) < flood.withinMs),
      as('FLOODED'),
    ),
    willNavigate$.pipe(
      filter((address) => beginsWithAddress(address, url)),
      as('loading'),
    ),
    crashed$.pipe(as('CRASHED')),
  );
}

/** Ends with the first failure. Each of the portal's pages has loaded when it says that it is ready. */
export function portalStates(
  outcomes$: Observable<EmbeddedContentHandle>,
  url: string,
  allowedOrigins: string[],
): Observable<PortalState> {
  // Starts anew with each "loading" and is cancelled by any other state. Ready after 5 seconds and
  // loading again at 60, the portal times out at 80.
  const timedOut$ = timer(loadingLimitMs).pipe(map((): PortalState => 'TIMED_OUT'));
  return outcomes$.pipe(
    switchMap((handle) => statesOf(handle, url, allowedOrigins)),
    startWith<PortalState>('loading'),
    switchMap((state) => (state === 'loading' ? concat(of(state), timedOut$) : of(state))),
    takeWhile((state) => !isFailure(state), true),
  );
}
