/*
 * Derives what the queue screens show from the store's state: the sorted list, the totals, the
 * service level and some flags. The sort is kept here for all screens, and a new state or a new
 * sort gives a new list. Loading starts as true, because an undefined state is put before the
 * store's first one, and ends with that state or with a connection error.
 */
import { Injectable, InjectionToken, inject } from '@angular/core';
import { BehaviorSubject, combineLatest, distinctUntilChanged, map, startWith } from 'rxjs';
import { QueuesHub } from '../hub/queues-hub';
import { DEFAULT_QUEUES_SORT, type QueueSort, sortQueues } from './queue-sort';
import { QueuesStoreService } from './queues-store-service';
import { totalsOf } from './queues-totals';

/** Whether the table marks the queues in which the supervisor works. */
export const useQueueJoinedCheckMark = new InjectionToken('useQueueJoinedCheckMark', { factory: () => true });

@Injectable({ providedIn: 'root' })
export class QueuesService {
  private readonly state$ = inject(QueuesStoreService).state$;
  private readonly queues$ = this.state$.pipe(map(({ queues }) => queues));
  /**
   * Starts with the default sort; a stored one takes effect only when it is passed to
   * `changeSort`.
   */
  private readonly sort = new BehaviorSubject(DEFAULT_QUEUES_SORT);

  readonly metrics$ = this.queues$.pipe(map(totalsOf));
  /**
   * The list is sorted anew on each update, so a queue can change its place while the sort stays.
   */
  readonly sortedQueues$ = combineLatest([this.queues$, this.sort]).pipe(map((both) => sortQueues(...both)));
  readonly globalServiceLevel$ = this.state$.pipe(map(({ serviceLevel }) => serviceLevel));
  /**
   * Emits nothing before the first state, so an unloaded list does not count as empty.
   */
  readonly isQueuesEmpty$ = this.queues$.pipe(
    map((queues) => queues.length === 0),
    distinctUntilChanged(),
  );
  readonly hasJoinedQueues$ = this.queues$.pipe(
    map((queues) => queues.some(({ joinLeaveState }) => joinLeaveState)),
    distinctUntilChanged(),
  );
  /** A connection error ends the loading too, so that the screen can tell of it. */
  readonly isLoading$ = combineLatest([
    this.state$.pipe(startWith(undefined)),
    inject(QueuesHub).isConnectionError$,
  ]).pipe(
    map(([state, isConnectionError]) => !state && !isConnectionError),
    distinctUntilChanged(),
  );

  changeSort(sort: QueueSort): void {
    this.sort.next(sort);
  }
}
