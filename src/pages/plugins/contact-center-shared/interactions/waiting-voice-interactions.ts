/*
 * Turns the hub's live stream of a queue's waiting calls into a list state that can grow by pages.
 * Requests for a further page or a refresh pass through one shared subject, and the list of the
 * matching queue answers them by opening a new stream with its row limit. Each change is merged
 * into the last state, so the rows stay visible while the new stream starts.
 */
import { Injectable, inject } from '@angular/core';
import { filter, map, type Observable, Subject, scan, startWith, switchMap } from 'rxjs';
import type { WaitingVoiceInteraction } from '#shared/contact-center/queue-monitoring';
import { QueuesHub } from '../hub/queues-hub';
import { QueuesStoreService } from '../queues/queues-store-service';

export interface WaitingVoiceInteractionsState {
  /** All pages so far. */
  interactions: WaitingVoiceInteraction[];
  isLoading: boolean;
  hasNextPage: boolean;
}

const pageSize = 40;
const nothingYet: WaitingVoiceInteractionsState = { interactions: [], isLoading: true, hasNextPage: true };

/** A further page lengthens the one live list, so that no caller is missed or doubled as the queue moves up. */
@Injectable({ providedIn: 'root' })
export class WaitingVoiceInteractionsBusinessLogicService {
  private readonly hub = inject(QueuesHub);
  private readonly store = inject(QueuesStoreService);
  /**
   * Keeps nothing: a request for a queue whose list nobody follows is lost.
   */
  private readonly requests = new Subject<{ queueId: number; morePages: number }>();

  /**
   * Each subscriber counts its own pages from 1. After one further page the hub is asked for 2 *
   * 40 = 80 rows, and switchMap drops the stream of 40.
   */
  getByQueueId(queueId: number): Observable<WaitingVoiceInteractionsState> {
    return this.requests.pipe(
      filter((request) => request.queueId === queueId),
      scan((pages, { morePages }) => pages + morePages, 1),
      startWith(1),
      switchMap((pages) =>
        this.hub.stream('WaitingInteractions', queueId, pages * pageSize).pipe(
          map(({ interactions, total }) => ({
            interactions,
            isLoading: false,
            hasNextPage: total > interactions.length,
          })),
          startWith({ isLoading: true }),
        ),
      ),
      scan((state, change) => ({ ...state, ...change }), nothingYet),
    );
  }

  selectWaitingVoiceInteractionsCount(queueId: number): Observable<number> {
    return this.store.selectQueueById(queueId).pipe(map(({ waiting }) => waiting));
  }

  getNextPage(queueId: number): void {
    this.requests.next({ queueId, morePages: 1 });
  }

  /**
   * Adding zero leaves the page count as it is, but the count is still emitted, which makes
   * switchMap open the stream again.
   */
  refreshQueue(queueId: number): void {
    this.requests.next({ queueId, morePages: 0 });
  }
}
