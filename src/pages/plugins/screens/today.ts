import { Injectable, inject } from '@angular/core';
import { distinctUntilChanged, map, shareReplay, startWith } from 'rxjs';
import { CORE_API } from '../registry/plugin-context';

@Injectable({ providedIn: 'root' })
export class Today {
  /**
   * When the current day began, and each other such time from then on. Compared at every tick, since a timer for
   * midnight would be wrong after a sleep, and with another clock or time zone.
   */
  readonly start$ = inject(CORE_API)
    .tickService.getInterval()
    .pipe(
      startWith(0),
      map(() => new Date().setHours(0, 0, 0, 0)),
      distinctUntilChanged(),
      shareReplay({ bufferSize: 1, refCount: true }),
    );
}
