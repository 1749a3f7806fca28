/*
 * Matches the registered tab settings with a queue's type and the feature flags. `getQueueLink`
 * builds on that result and adds the permission, so links and the route guard agree on which pages
 * exist.
 */
import { Injectable, InjectionToken, inject, type Type } from '@angular/core';
import { combineLatest, map, type Observable, of } from 'rxjs';
import { FeaturesService, type MonitoringFeature } from '#pages/plugins/contact-center-shared/features-service';
import { PermissionService } from '#pages/plugins/contact-center-shared/permission-service';
import type { MonitoredQueue } from '#shared/contact-center/queue-monitoring';

/** One kind of tab on a queue's page. */
export interface QueueInteractionsTabSettings {
  /**
   * Lower comes first; the first enabled tab is the one a page opens with.
   */
  order: number;
  queueType: string;
  interactionsType: 'waiting' | 'callbacks' | 'active';
  /** Gets the input `queue`. */
  component: Type<unknown>;
  featureFlag: MonitoringFeature;
  getCounter(queueId: number): Observable<number>;
  /** A translation key. */
  label: string;
}

/**
 * Filled by multi providers, one setting each, so injecting it gives an array.
 */
export const QueueInteractionsSettings = new InjectionToken<QueueInteractionsTabSettings[]>(
  'QueueInteractionsSettings',
);

/** Decides which tabs a queue has, and whether its page may be opened. */
@Injectable()
export class QueueService {
  private readonly features = inject(FeaturesService);
  /**
   * `toSorted` returns a copy and leaves the injected array in its order.
   */
  private readonly settings = inject(QueueInteractionsSettings).toSorted((a, b) => a.order - b.order);
  private readonly isPermitted$ = inject(PermissionService).hasPermission('queueInteractions');

  getEnabledInteractionsSettingsForQueue({ type }: MonitoredQueue): Observable<QueueInteractionsTabSettings[]> {
    const tabs = this.settings.filter(({ queueType }) => queueType === type);
    // `combineLatest` of an empty list completes without a value, and callers would then get no
    // answer at all.
    if (tabs.length === 0) return of([]);
    // The flags arrive in the order of the tabs: true, false, true keeps the first and third.
    return combineLatest(tabs.map(({ featureFlag }) => this.features.getMonitoringFeature(featureFlag))).pipe(
      map((flags) => tabs.filter((_tab, index) => flags[index])),
    );
  }

  /**
   * Relative to a sibling route such as the statistics: queue 7 gives '..' and '7'. Undefined
   * means that the page must not be opened.
   */
  getQueueLink(queue: MonitoredQueue): Observable<string[] | undefined> {
    return combineLatest([this.isPermitted$, this.getEnabledInteractionsSettingsForQueue(queue)]).pipe(
      map(([isPermitted, tabs]) => (isPermitted && tabs.length > 0 ? ['..', String(queue.id)] : undefined)),
    );
  }
}
