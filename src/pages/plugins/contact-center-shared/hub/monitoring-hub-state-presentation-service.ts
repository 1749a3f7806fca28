/*
 * Offers views the state around the hub as streams: its connection error, whether the host is
 * offline, and a shared clock.
 */
import { Injectable, inject } from '@angular/core';
import { map, shareReplay, startWith } from 'rxjs';
import { CORE_API } from '../../registry/plugin-context';
import { QueuesHub } from './queues-hub';

/**
 * The clock's start value matters: signals made from it with requireSync need the current time on
 * subscription, before the first tick.
 */
@Injectable({ providedIn: 'root' })
export class MonitoringHubStatePresentationService {
  private readonly coreApi = inject(CORE_API);

  readonly isConnectionError$ = inject(QueuesHub).isConnectionError$;
  readonly isOffline$ = this.coreApi.networkService.isOnline$.pipe(map((isOnline) => !isOnline));
  /** Where every timer ends, so that they all tick together. */
  readonly dateNow$ = this.coreApi.tickService.getInterval().pipe(
    startWith(0),
    map(() => Date.now()),
    shareReplay({ bufferSize: 1, refCount: true }),
  );
}
