import { Injectable } from '@angular/core';
import { filter, interval, Observable, share } from 'rxjs';

/** The one second-by-second timer of the page. */
@Injectable({ providedIn: 'root' })
export class TickService {
  private readonly tick$ = interval(1000).pipe(share());

  /** The ticks whose shared counter is a multiple of `seconds`: the first may come sooner than that. */
  getInterval(seconds = 1): Observable<number> {
    return this.tick$.pipe(filter((count) => count % seconds === 0));
  }
}
