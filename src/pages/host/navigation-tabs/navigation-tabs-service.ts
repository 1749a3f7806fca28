/*
 * Gathers tab registrations in batches into one sorted list and offers it split into top and
 * bottom. Both streams start with the current list, so a column made later still gets the tabs
 * registered before it.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject, map, Subject } from 'rxjs';
import { bufferWithSlidingTime } from '#shared/streams/buffer-with-sliding-time';
import type { NavigationTabItem } from './navigation-tab';

const batchQuietMs = 10;

@Injectable({ providedIn: 'root' })
export class NavigationTabsService {
  private readonly registrations = new Subject<NavigationTabItem>();
  private readonly tabs = new BehaviorSubject<readonly NavigationTabItem[]>([]);

  readonly topTabs$ = this.tabs.pipe(map((tabs) => tabs.filter(({ position }) => position !== 'bottom')));
  readonly bottomTabs$ = this.tabs.pipe(map((tabs) => tabs.filter(({ position }) => position === 'bottom')));

  /**
   * New items are appended and the sort is stable, so of two tabs with order 10 the one registered
   * first stays first.
   */
  constructor() {
    // In batches, since the column is built anew for each list.
    bufferWithSlidingTime(this.registrations, batchQuietMs).subscribe((batch) =>
      this.tabs.next([...this.tabs.value, ...batch].sort((a, b) => a.order - b.order)),
    );
  }

  addTabItem<Tab>(item: NavigationTabItem<Tab>): void {
    this.registrations.next(item);
  }
}
