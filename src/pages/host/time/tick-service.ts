import { Injectable, inject, NgZone } from '@angular/core';
import { filter, interval, Observable, share } from 'rxjs';

/** The one second-by-second timer of the page. A tick causes no change detection. */
@Injectable({ providedIn: 'root' })
export class TickService {
  private readonly zone = inject(NgZone);
  private readonly tick$ = new Observable<number>((subscriber) =>
    this.zone.runOutsideAngular(() => interval(1000).subscribe(subscriber)),
  ).pipe(share());

  /** The ticks whose shared counter is a multiple of `seconds`: the first may come sooner than that. */
  getInterval(seconds = 1): Observable<number> {
    return this.tick$.pipe(filter((count) => count % seconds === 0));
  }
}
