import { BehaviorSubject, filter, type Observable, take } from 'rxjs';

/** A list that is loaded once. Without entries no widget can be shown, so an empty one counts as failed. */
export class Catalogue<Entry> {
  private readonly entries = new BehaviorSubject<Entry[]>([]);
  private readonly state = new BehaviorSubject({ isLoading: false, hasFailed: false });

  /** Empty until it is loaded. */
  readonly entries$ = this.entries.asObservable();
  readonly loaded$ = this.entries.pipe(
    filter((entries) => entries.length > 0),
    take(1),
  );
  /** A failure stays while the next attempt runs. */
  readonly state$ = this.state.asObservable();

  constructor(private readonly request: () => Observable<Entry[]>) {}

  load(): void {
    if (this.state.value.isLoading) return;
    this.state.next({ ...this.state.value, isLoading: true });
    this.request().subscribe({ next: (entries) => this.settle(entries), error: () => this.settle([]) });
  }

  reloadIfFailed(): void {
    if (this.state.value.hasFailed) this.load();
  }

  private settle(entries: Entry[]): void {
    this.entries.next(entries);
    this.state.next({ isLoading: false, hasFailed: entries.length === 0 });
  }
}
