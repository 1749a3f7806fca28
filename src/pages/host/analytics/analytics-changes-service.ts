/*
 * Holds the current roles and features and passes product events straight on. A late subscriber
 * gets the latest lists at once, whereas an event tracked while nobody is subscribed is lost. The
 * update methods emit only on a real change, since an emission turns into calls to the vendors.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';

export interface AnalyticsEvent {
  eventName: string;
  metaData?: Record<string, unknown>;
}

/** What the plugins tell product analytics: the user's roles, the enabled features, and product events. */
@Injectable({ providedIn: 'root' })
export class AnalyticsChangesService {
  private readonly roles = new BehaviorSubject<readonly string[]>([]);
  private readonly features = new BehaviorSubject<readonly string[]>([]);
  private readonly events = new Subject<AnalyticsEvent>();

  readonly rolesChange$ = this.roles.asObservable();
  readonly featuresChange$ = this.features.asObservable();
  /** Replays nothing. */
  readonly eventTracked$ = this.events.asObservable();

  updateRole(role: string, enabled: boolean): void {
    if (enabled) this.addRole(role);
    else this.removeRole(role);
  }

  addRole(role: string): void {
    // Emits a new array instead of pushing into the held one, so lists already handed out stay as
    // they were.
    if (!this.roles.value.includes(role)) this.roles.next([...this.roles.value, role]);
  }

  removeRole(role: string): void {
    if (this.roles.value.includes(role)) this.roles.next(this.roles.value.filter((other) => other !== role));
  }

  updateFeatures(features: readonly string[]): void {
    const updated = new Set(features);
    const current = this.features.value;
    // Order and duplicates do not count: with ['a', 'b'] held, ['b', 'a', 'a'] makes a set of 2
    // whose members match, and nothing is emitted. Comparing the sizes works because the held list
    // was itself made from a set.
    if (updated.size === current.length && current.every((feature) => updated.has(feature))) return;
    this.features.next([...updated]);
  }

  trackEvent(eventName: string, metaData?: AnalyticsEvent['metaData']): void {
    this.events.next({ eventName, metaData });
  }

  /**
   * Emits even when both lists are empty already. AnalyticsService unsubscribes before calling it,
   * so the providers are not told of the emptied lists.
   */
  resetState(): void {
    this.roles.next([]);
    this.features.next([]);
  }
}

/** The plugins' side of it. */
export type AnalyticsChanges = Pick<AnalyticsChangesService, 'updateRole' | 'updateFeatures' | 'trackEvent'>;
