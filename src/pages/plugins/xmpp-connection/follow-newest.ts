import {
  catchError,
  defer,
  delay,
  EMPTY,
  finalize,
  mergeMap,
  type Observable,
  Subject,
  take,
  takeUntil,
  tap,
} from 'rxjs';
import type { ServiceEvent } from '#shared/service-api/events';

/** How much later a cut of the network may let something arrive that was sent into it. */
const belatedMs = 60_000;

/** Of what only its event announces. All else the lists bring, which are loaded anew with each connection. */
function newsIn(event: ServiceEvent): string | undefined {
  // In full, since a change is news too.
  if (event.type === 'message') return JSON.stringify(event.message);
  return event.type === 'voicemail' ? JSON.stringify(event.voicemail) : undefined;
}

/** The events of the newest connection, and the news that only its predecessor still brings. */
export function followNewest(connections$: Observable<Observable<ServiceEvent>>): Observable<ServiceEvent> {
  return defer(() => {
    const successions = new Subject<void>();
    /** By each open connection. */
    const told = new Set<Set<string>>();
    return connections$.pipe(
      mergeMap((events$) => {
        successions.next();
        let isSucceeded = false;
        const succeeded$ = successions.pipe(
          take(1),
          tap(() => (isSucceeded = true)),
        );
        const own = new Set<string>();
        told.add(own);
        return events$.pipe(
          takeUntil(succeeded$.pipe(delay(belatedMs))),
          catchError((error) => {
            if (isSucceeded) return EMPTY;
            throw error;
          }),
          finalize(() => told.delete(own)),
          mergeMap((event): ServiceEvent[] => {
            const news = newsIn(event);
            if (news === undefined) return isSucceeded ? [] : [event];
            if ([...told].some((others) => others !== own && others.has(news))) return [];
            own.add(news);
            // What it says of the conversation may be out of date by now.
            return isSucceeded ? [event, { type: 'ready' }] : [event];
          }),
        );
      }),
    );
  });
}
