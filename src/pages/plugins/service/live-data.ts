/*
 * Keeps one value of the signed-in user in step with the service. `follow` joins three inputs: the
 * sign-in state, the triggers for a load, and the changes that events bring. A load that succeeds
 * replaces the value, and a change is applied to whatever is there. As a change may overtake the
 * answer to a running request, it is also recorded and replayed on that answer. Nothing is loaded
 * until `follow` is called.
 */
import { inject } from '@angular/core';
import {
  BehaviorSubject,
  defer,
  EMPTY,
  finalize,
  map,
  merge,
  type Observable,
  retry,
  Subject,
  type Subscription,
  startWith,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import { growingPause } from '#shared/values/growing-pause';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { NotificationsHubApi } from '../notifications-hub/notifications-hub-api';
import { CORE_API } from '../registry/plugin-context';

export interface LoadState<Value> {
  status: 'loading' | 'ready' | 'failed';
  /** What was loaded before stays through a failure. */
  value: Value;
}

/**
 * Must return a new value rather than alter the given one, which may be the shared `empty`.
 */
export type Change<Value> = (value: Value) => Value;

export interface LiveSource<Value> {
  /** For the log. */
  name: string;
  empty: Value;
  /**
   * Subscribed to again for each attempt, so each subscription has to send a request of its own.
   */
  load: Observable<Value>;
  /** Applying one twice must do no harm. */
  changes$: Observable<Change<Value>>;
}

const longestPauseMs = 30_000;

/**
 * Something of the signed-in user that the service keeps: loaded at sign-in and after each reconnect, retried until it
 * comes, kept current by events, and emptied at sign-out.
 */
export class LiveData<Value> {
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly connected$ = inject(NotificationsHubApi).getNotifier(['ready']).notifications$;
  private readonly coreApi = inject(CORE_API);
  private readonly reloads = new Subject<void>();
  private readonly state: BehaviorSubject<LoadState<Value>>;
  /** The answer to a running request may be older than these. */
  private changesSinceRequest?: Change<Value>[];

  readonly state$: Observable<LoadState<Value>>;
  /**
   * Repeats the value when only the status changes.
   */
  readonly value$: Observable<Value>;

  /**
   * The fields above use `inject`, so an instance can be made only in an injection context, such
   * as a field of a service.
   */
  constructor(private readonly source: LiveSource<Value>) {
    this.state = new BehaviorSubject<LoadState<Value>>({ status: 'loading', value: source.empty });
    this.state$ = this.state.asObservable();
    this.value$ = this.state.pipe(map(({ value }) => value));
  }

  get value(): Value {
    return this.state.value.value;
  }

  /** Runs until unsubscribed. */
  follow(hasUser$ = this.authentication.loggedIn$): Subscription {
    // Comes before the loading, so that no change is missed while the first request runs.
    const subscription = this.source.changes$.subscribe((change) => this.change(change));
    // `startWith` makes the sign-in itself the first trigger. A later trigger abandons the load
    // still running.
    const triggers$ = merge(this.connected$, this.reloads).pipe(startWith(undefined));
    // The state is emptied before the switch, as a load that answers at once would otherwise be
    // wiped out. At sign-out, `EMPTY` takes the place of the running load, so no late answer
    // arrives.
    subscription.add(
      hasUser$
        .pipe(
          tap(() => this.state.next({ status: 'loading', value: this.source.empty })),
          switchMap((hasUser) => (hasUser ? triggers$.pipe(switchMap(() => this.load())) : EMPTY)),
        )
        .subscribe((value) => this.state.next({ status: 'ready', value })),
    );
    return subscription;
  }

  reload(): void {
    // Set before the trigger, so that it can't overwrite the outcome of the new load.
    this.state.next({ status: 'loading', value: this.value });
    this.reloads.next();
  }

  change(change: Change<Value>): void {
    // Without a running request there is no record, and the change is only applied.
    this.changesSinceRequest?.push(change);
    this.state.next({ ...this.state.value, value: change(this.value) });
  }

  private load(): Observable<Value> {
    return defer(() => {
      // A new record for each attempt: a request sent now comes after the earlier changes.
      const changes: Change<Value>[] = [];
      this.changesSinceRequest = changes;
      // With `[a]` loaded and upserts of `a` and `b` recorded, the result is `[b, a]`, with the
      // newer `a`.
      return this.source.load.pipe(
        map((loaded) => changes.reduce((value, change) => change(value), loaded)),
        finalize(() => {
          // A request that ends may clear its own record, but not that of a later one.
          if (this.changesSinceRequest === changes) this.changesSinceRequest = undefined;
        }),
      );
    }).pipe(
      retry({
        // No count is given, so the attempts go on until one succeeds or the load is abandoned.
        // The status stays `failed` during them.
        delay: (error, attempt) => {
          this.coreApi.logger.warn(`[Plugins] Failed to load ${this.source.name}`, { attempt, error });
          this.state.next({ status: 'failed', value: this.value });
          return timer(growingPause(attempt, longestPauseMs));
        },
      }),
    );
  }
}
