/*
 * Derives a queue page's queue, tabs and active tab from the route's `queueId`. `initialize`
 * follows the id: a new one marks the queue as selected, clears the active tab, and loads the
 * queue's tabs, the first of which becomes active. The page reads the public streams and reports
 * the user's choice through `setActiveOption`. Everything ends with the injector that provides the
 * service.
 */
import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { BehaviorSubject, distinctUntilChanged, map, type Observable, switchMap, take } from 'rxjs';
import { InteractionsListContextService } from '#pages/plugins/contact-center-shared/interactions/interactions-list-context-service';
import { NavigationService } from '#pages/plugins/contact-center-shared/navigation-service';
import { QueueSelectionService } from '#pages/plugins/contact-center-shared/queues/queue-selection-service';
import { QueuesStoreService } from '#pages/plugins/contact-center-shared/queues/queues-store-service';
import { queueIdResolver } from './queue-route-guard';
import { type QueueInteractionsTabSettings, QueueService } from './queue-service';

/**
 * What the page needs of a tab's settings, with the counter already bound to the queue.
 */
export interface QueueInteractionsTabOption
  extends Pick<QueueInteractionsTabSettings, 'component' | 'interactionsType' | 'label'> {
  counter$: Observable<number>;
}

/** The state of one queue page. */
@Injectable()
export class QueueInteractionsService {
  private readonly store = inject(QueuesStoreService);
  private readonly selection = inject(QueueSelectionService);
  private readonly queueService = inject(QueueService);
  private readonly navigation = inject(NavigationService);
  private readonly listContext = inject(InteractionsListContextService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly options = new BehaviorSubject<QueueInteractionsTabOption[]>([]);
  private readonly activeOption = new BehaviorSubject<QueueInteractionsTabOption | undefined>(undefined);

  /**
   * Distinct ids, because each emission resets the active tab and loads the tabs anew.
   */
  readonly queueId$ = inject(ActivatedRoute).params.pipe(map(queueIdResolver), distinctUntilChanged());
  /**
   * Follows the store, so the queue's figures stay current, unlike the tabs, which read the queue
   * once.
   */
  readonly queue$ = this.queueId$.pipe(switchMap((id) => this.store.selectQueueById(id)));
  readonly options$ = this.options.asObservable();
  readonly activeOption$ = this.activeOption.pipe(distinctUntilChanged());

  /**
   * Call once, from the page that provides this service. Leaving that page clears the list context
   * too.
   */
  initialize(): void {
    this.destroyRef.onDestroy(() => this.listContext.clear());
    this.queueId$
      .pipe(
        switchMap((id) => {
          // The way back leads to its row, however this page was opened.
          this.selection.setSelectedQueue(id);
          // The old tab belongs to another queue. Clearing it makes the subscriber below pick the
          // new queue's first tab.
          this.activeOption.next(undefined);
          return this.optionsOf(id);
        }),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe((options) => {
        // Emissions after the first come from feature flags and leave the user's tab alone. A
        // queue without tabs has no first option, so the active one stays undefined.
        if (!this.activeOption.value) this.activeOption.next(options[0]);
        this.options.next(options);
      });
  }

  setActiveOption(option: QueueInteractionsTabOption): void {
    this.activeOption.next(option);
  }

  backToQueues(): void {
    this.navigation.navigateTo('monitoring');
  }

  private optionsOf(id: number): Observable<QueueInteractionsTabOption[]> {
    // `take(1)` keeps the frequent changes of a queue's figures from rebuilding the tabs and their
    // counter streams. The flags stay live, and each change of theirs yields new option objects.
    return this.store.selectQueueById(id).pipe(
      take(1),
      switchMap((queue) => this.queueService.getEnabledInteractionsSettingsForQueue(queue)),
      map((tabs) =>
        tabs.map(({ component, interactionsType, label, getCounter }) => ({
          component,
          interactionsType,
          label,
          counter$: getCounter(id),
        })),
      ),
    );
  }
}
