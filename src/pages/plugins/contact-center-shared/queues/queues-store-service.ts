import { Injectable, inject } from '@angular/core';
import { distinctUntilChanged, filter, finalize, map, type Observable, shareReplay } from 'rxjs';
import { assertIsDefined } from '#shared/assertions/assert';
import type { MonitoredQueue, StreamItem } from '#shared/contact-center/queue-monitoring';
import { QueuesHub } from '../hub/queues-hub';

/** The monitored queues, for as long as somebody follows `state$`. A queue that did not change stays the same record. */
@Injectable({ providedIn: 'root' })
export class QueuesStoreService {
  private readonly queues = new Map<number, MonitoredQueue>();

  readonly state$ = inject(QueuesHub)
    .follow('Queues')
    .pipe(
      map((update) => this.apply(update)),
      finalize(() => this.queues.clear()),
      shareReplay({ bufferSize: 1, refCount: true }),
    );

  /** Throws for a queue that is not known now. */
  getQueueById(id: number): MonitoredQueue {
    const queue = this.queues.get(id);
    assertIsDefined(queue, `[QueuesStoreService] There is no queue ${id}`);
    return queue;
  }

  selectQueueById(id: number): Observable<MonitoredQueue> {
    return this.state$.pipe(
      map(() => this.queues.get(id)),
      filter((queue) => queue !== undefined),
      distinctUntilChanged(),
    );
  }

  private apply({ isWhole, queues, removedIds, serviceLevel }: StreamItem<'Queues'>) {
    if (isWhole) this.queues.clear();
    for (const id of removedIds) this.queues.delete(id);
    for (const queue of queues) this.queues.set(queue.id, queue);
    return { queues: [...this.queues.values()], serviceLevel };
  }
}
