/*
 * Turns the host's notifications into one immutable record of counts and a running total. Each
 * notification replaces the count of its own type, and a reset puts back the zero record. Both
 * streams derive from one subject, so a late subscriber gets the present state at once.
 */
import { BehaviorSubject, distinctUntilChanged, map, type Observable, type Subscription, shareReplay } from 'rxjs';
import { appResetNotifications, type MissedEventKey, missedEventKeys } from '#shared/channels/missed-events';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { AppNotification } from '#shared/channels/types';
import { createMappedObject } from '#shared/values/records';

export type EventCounters = Readonly<Record<MissedEventKey, number>>;

/**
 * Holds a zero for every key, so the sum below never meets an empty or partial record.
 */
const nothingMissed: EventCounters = createMappedObject(
  missedEventKeys,
  (key) => key,
  () => 0,
);

/** The latest counts that the host window has reported of missed calls and unread messages. */
export class MissedEventsService {
  private readonly counters = new BehaviorSubject(nothingMissed);
  private subscription?: Subscription;

  /** Replays. */
  readonly eventCounters$ = this.counters.asObservable();
  /** Replays. */
  readonly totalCount$ = this.counters.pipe(
    map((counters) => Object.values(counters).reduce((sum, count) => sum + count)),
    distinctUntilChanged(),
    shareReplay({ bufferSize: 1, refCount: true }),
  );

  constructor(private readonly notificationProvider: { notification$: Observable<AppNotification> }) {}

  initialize(): void {
    if (this.subscription) throw new Error('[MissedEventsService] has been initialized already');
    this.subscription = this.notificationProvider.notification$
      .pipe(ofBusType(...missedEventKeys, appResetNotifications))
      .subscribe(({ type, payload }) => {
        // A payload is the new count itself, not an increment: 2 followed by 3 gives 3, not 5.
        this.counters.next(
          type === appResetNotifications ? nothingMissed : { ...this.counters.value, [type]: payload },
        );
      });
  }

  /**
   * Completes the streams for their subscribers. `subscription` stays set, so a later `initialize`
   * throws.
   */
  dispose(): void {
    this.subscription?.unsubscribe();
    this.counters.complete();
  }
}
