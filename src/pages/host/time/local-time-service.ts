import { Injectable, inject } from '@angular/core';
import { filter, map, pairwise, share, startWith } from 'rxjs';
import { TickService } from './tick-service';

const readingIntervalSeconds = 10;
const smallestJumpMs = 60_000;

@Injectable({ providedIn: 'root' })
export class LocalTimeService {
  /** By how many milliseconds the wall clock has jumped: it was set, or the machine slept. */
  readonly localTimeChanged$ = inject(TickService)
    .getInterval(readingIntervalSeconds)
    .pipe(
      startWith(0),
      map(() => Date.now()),
      pairwise(),
      map(([previous, current]) => current - previous),
      filter((difference) => Math.abs(difference) > smallestJumpMs),
      share(),
    );
}
