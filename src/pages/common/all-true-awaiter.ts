import { BehaviorSubject, distinctUntilChanged, filter, map, type Observable } from 'rxjs';

export class AllTrueAwaiter {
  private readonly latest = new BehaviorSubject<boolean[]>([]);

  /** The latest value of each registered stream. One that has said nothing yet counts as false. */
  readonly values$ = this.latest.asObservable();

  /** Signals each time all registered streams have become true; at once while they are, or while there is none. */
  readonly allTrue$: Observable<void> = this.values$.pipe(
    map((values) => values.every(Boolean)),
    distinctUntilChanged(),
    filter(Boolean),
    map(() => undefined),
  );

  register(stream: Observable<boolean>): void {
    const index = this.latest.value.length;
    this.latest.next([...this.latest.value, false]);
    stream.subscribe((value) => this.latest.next(this.latest.value.with(index, value)));
  }
}
