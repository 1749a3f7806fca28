import {
  BehaviorSubject,
  combineLatest,
  distinctUntilChanged,
  filter,
  map,
  type Observable,
  of,
  startWith,
  switchMap,
} from 'rxjs';

/** Whether the latest value of every stream is true. A stream that has said nothing yet counts as false. */
export function allTrue(streams: readonly Observable<boolean>[]): Observable<boolean> {
  if (streams.length === 0) return of(true);
  return combineLatest(streams.map((stream) => stream.pipe(startWith(false)))).pipe(
    map((values) => values.every(Boolean)),
  );
}

export class AllTrueAwaiter {
  private readonly streams = new BehaviorSubject<Observable<boolean>[]>([]);

  /** Signals each time all registered streams have become true; at once while they are, or while there is none. */
  readonly allTrue$: Observable<void> = this.streams.pipe(
    switchMap(allTrue),
    distinctUntilChanged(),
    filter(Boolean),
    map(() => undefined),
  );

  register(stream: Observable<boolean>): void {
    this.streams.next([...this.streams.value, stream]);
  }
}
