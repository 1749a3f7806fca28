/*
 * Turns the hub's updates into a full list of queues. Each update, whole or partial, is applied to
 * a map by id, and a snapshot of the map goes to the subject from which the followers read. Direct
 * lookups use the same map, so they agree with the latest snapshot. The end of the session empties
 * both.
 */
import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  BehaviorSubject,
  distinctUntilChanged,
  filter,
  ignoreElements,
  map,
  merge,
  type Observable,
  share,
  tap,
} from 'rxjs';
import { assertIsDefined } from '#shared/assertions/assert';
import type { MonitoredQueue, StreamItem } from '#shared/contact-center/queue-monitoring';
import { QueuesHub } from '../hub/queues-hub';
import { SwitchSessionService } from '../switch-session-service';

type QueuesState = Pick<StreamItem<'Queues'>, 'queues' | 'serviceLevel'>;

/**
 * The monitored queues, live while somebody follows `state$`, which begins with the session's last figures. A queue that
 * did not change stays the same record.
 */
@Injectable({ providedIn: 'root' })
export class QueuesStoreService {
  private readonly queues = new Map<number, MonitoredQueue>();

  private readonly latest = new BehaviorSubject<QueuesState | undefined>(undefined);
  /**
   * Works by its side effect: it writes to `latest` and emits no items itself. Sharing it keeps
   * several followers on one hub stream, so that each update is applied once.
   */
  private readonly updates$ = inject(QueuesHub)
    .follow('Queues')
    .pipe(
      tap((update) => this.latest.next(this.apply(update))),
      ignoreElements(),
      share(),
    );

  /**
   * Merging in the silent updates ties the hub stream to the followers. The filter hides the
   * cleared state, so they never receive undefined.
   */
  readonly state$ = merge(this.updates$, this.latest.pipe(filter((state) => state !== undefined)));

  constructor() {
    inject(SwitchSessionService)
      .sessionInfo$.pipe(
        filter((session) => !session),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        // Both must go together, or the next session would begin with figures or lookups from the
        // last one.
        this.queues.clear();
        this.latest.next(undefined);
      });
  }

  /** Throws for a queue that is not known now. */
  getQueueById(id: number): MonitoredQueue {
    const queue = this.queues.get(id);
    assertIsDefined(queue, `[QueuesStoreService] There is no queue ${id}`);
    return queue;
  }

  /**
   * Is silent while the queue is unknown, also after its removal. Comparing by identity suffices,
   * because an update that leaves the queue out keeps its record.
   */
  selectQueueById(id: number): Observable<MonitoredQueue> {
    return this.state$.pipe(
      map(() => this.queues.get(id)),
      filter((queue) => queue !== undefined),
      distinctUntilChanged(),
    );
  }

  private apply({ isWhole, queues, removedIds, serviceLevel }: StreamItem<'Queues'>): QueuesState {
    // The order matters: a whole update first drops everything, and a queue that is both removed
    // and sent in one update remains.
    if (isWhole) this.queues.clear();
    for (const id of removedIds) this.queues.delete(id);
    for (const queue of queues) this.queues.set(queue.id, queue);
    // A new array for each state, so that later changes to the map do not alter a list already
    // handed out. A replaced queue keeps its place in the map.
    return { queues: [...this.queues.values()], serviceLevel };
  }
}
