/*
 * Keeps the id of the selected queue and derives the queue's record from the store's live state.
 * Only the id is stored, so the record follows each update. The end of the session clears the
 * selection.
 */
import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { BehaviorSubject, combineLatest, distinctUntilChanged, filter, map } from 'rxjs';
import { FeaturesService, MonitoringFeature } from '../features-service';
import { PermissionService } from '../permission-service';
import { SwitchSessionService } from '../switch-session-service';
import { QueuesStoreService } from './queues-store-service';

@Injectable({ providedIn: 'root' })
export class QueueSelectionService {
  private readonly selectedId = new BehaviorSubject<number | undefined>(undefined);

  readonly selectedQueueId$ = this.selectedId.asObservable();
  /**
   * Waits for the store's first state. Emits undefined when no id is selected or the queue has
   * gone from the list, and emits again when the queue's record is replaced.
   */
  readonly selectedQueue$ = combineLatest([inject(QueuesStoreService).state$, this.selectedId]).pipe(
    map(([{ queues }, selectedId]) => queues.find(({ id }) => id === selectedId)),
    distinctUntilChanged(),
  );
  /** Whether there are agents to show while no queue is selected. */
  readonly allAgentsInHierarchyAvailable$ = combineLatest([
    inject(FeaturesService).getMonitoringFeature(MonitoringFeature.Hierarchy),
    inject(PermissionService).hasPermission('agentsInHierarchy'),
  ]).pipe(map((conditions) => conditions.every(Boolean)));

  constructor() {
    // While there is no session at the start, this also runs at once, which merely sets undefined
    // again.
    inject(SwitchSessionService)
      .sessionInfo$.pipe(
        filter((session) => !session),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.setSelectedQueue(undefined));
  }

  /**
   * The id is not checked against the known queues; one that is unknown yields no selected queue
   * until it appears.
   */
  setSelectedQueue(id: number | undefined): void {
    this.selectedId.next(id);
  }
}
