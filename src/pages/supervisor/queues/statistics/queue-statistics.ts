/*
 * Holds the state of the queue statistics screen and connects the shared services with the views.
 * Service streams become signals for the template to read. Sorting goes round in a circle: the
 * stored sort is given to the queues service at the start, and a sort announced later updates the
 * local field, that service and the storage. The constructor also reports the start of loading to
 * the performance service and sets the side panel going; an effect reports the end of loading.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { of, tap } from 'rxjs';
import type { Sort } from '#pages/kit/table/sort-container';
import { CcLogger } from '#pages/plugins/contact-center-shared/host-services';
import { AdditionalQueueDataService } from '#pages/plugins/contact-center-shared/queues/additional-queue-data-service';
import { PerformanceService } from '#pages/plugins/contact-center-shared/queues/performance-service';
import { QueueSelectionService } from '#pages/plugins/contact-center-shared/queues/queue-selection-service';
import { DEFAULT_QUEUES_SORT, QUEUES_SORT_FIELDS } from '#pages/plugins/contact-center-shared/queues/queue-sort';
import { QueuesService, useQueueJoinedCheckMark } from '#pages/plugins/contact-center-shared/queues/queues-service';
import { QueuesStorageService } from '#pages/plugins/contact-center-shared/queues/queues-storage-service';
import { SidePanelService } from '#pages/plugins/contact-center-shared/side-panel/side-panel-service';
import { ScrollContainerComponent } from '#pages/plugins/contact-center-shared/views/scroll-container';
import { QueuesSkeletonComponent } from '#pages/plugins/contact-center-shared/views/skeletons';
import { ConnectionErrorComponent } from '../connection-error';
import { QueuesMetricsComponent } from './queues-metrics';
import { QueuesSidePanelService } from './queues-side-panel-service';
import { QueuesTableComponent } from './queues-table';

/**
 * Providing QueuesSidePanelService here gives each screen its own instance, whose DestroyRef fires
 * with this component, so the side panel is cleared when the screen goes.
 */
@Component({
  selector: 'app-queue-statistics',
  imports: [
    ConnectionErrorComponent,
    QueuesMetricsComponent,
    QueuesSkeletonComponent,
    QueuesTableComponent,
    ScrollContainerComponent,
    TranslocoPipe,
  ],
  providers: [QueuesSidePanelService],
  templateUrl: './queue-statistics.html',
  styleUrl: './queue-statistics.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QueueStatisticsComponent {
  private readonly queuesService = inject(QueuesService);
  private readonly queuesStorageService = inject(QueuesStorageService);
  private readonly performanceService = inject(PerformanceService);
  private readonly logger = inject(CcLogger);
  /**
   * With requireSync, toSignal throws unless state$ emits at once on subscription. In return the
   * type leaves out the undefined start value, and isCovered needs no guard.
   */
  private readonly sidePanelState = toSignal(inject(SidePanelService).state$, { requireSync: true });

  protected readonly additional = inject(AdditionalQueueDataService);
  /** The latest, so that a table that is made anew starts from it. */
  protected sortingOptions = this.queuesStorageService.getSort();
  protected readonly metrics = toSignal(this.queuesService.metrics$);
  protected readonly sortedQueues = toSignal(this.queuesService.sortedQueues$, { initialValue: [] });
  protected readonly selectedQueue = toSignal(inject(QueueSelectionService).selectedQueue$);
  protected readonly globalServiceLevel = toSignal(this.queuesService.globalServiceLevel$);
  protected readonly isLoading = toSignal(this.queuesService.isLoading$);
  protected readonly isQueuesEmpty = toSignal(
    this.queuesService.isQueuesEmpty$.pipe(tap((isEmpty) => this.logger.debug('[Queues] UI:noQueues', isEmpty))),
  );
  /**
   * The injected flag is read once, at construction. Where it is off, hasJoinedQueues$ is not
   * subscribed to here and the value stays false.
   */
  protected readonly showJoinedCheckMark = toSignal(
    inject(useQueueJoinedCheckMark) ? this.queuesService.hasJoinedQueues$ : of(false),
    { initialValue: false },
  );
  protected readonly isCovered = computed(() => this.sidePanelState().isOverlay && this.sidePanelState().isOpen);

  constructor() {
    // Comes first because the effect below runs only after the constructor, so the start is
    // reported ahead of the stop.
    this.performanceService.startMonitorQueuesLoading();
    inject(QueuesSidePanelService).initialize();
    this.queuesService.changeSort(this.sortingOptions);
    // The right-hand side runs only when isLoading is falsy, undefined included. A later spell of
    // loading leads to another stop when it ends.
    effect(() => this.isLoading() || this.performanceService.stopMonitorQueuesLoading());
  }

  protected onSortChanged({ active, direction }: Sort): void {
    // An unknown or missing field falls back on the default sort as a whole, direction included.
    // For a known field, an empty direction becomes undefined.
    const isKnown = active !== undefined && QUEUES_SORT_FIELDS.includes(active);
    const sort = isKnown ? { active, direction: direction || undefined } : DEFAULT_QUEUES_SORT;
    // A table announces its first sort while the screen is being drawn.
    queueMicrotask(() => {
      // Put off to a microtask because changing bound values during change detection makes
      // Angular's development check throw.
      this.sortingOptions = sort;
      this.queuesService.changeSort(sort);
      this.queuesStorageService.saveSort(sort);
    });
  }
}
