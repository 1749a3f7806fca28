/*
 * Turns the window's resize events into a true at the first and a false once they pause.
 */
import { DOCUMENT, Injectable, inject } from '@angular/core';
import { defer, distinctUntilChanged, fromEvent, map, share, startWith, switchMap, timer } from 'rxjs';
import { assertIsDefined } from '#shared/assertions/assert';

const resizeEndMs = 100;

@Injectable({ providedIn: 'root' })
export class AppWindowService {
  private readonly document = inject(DOCUMENT);

  /**
   * The window is looked up on subscribing. `share` does not replay, so a subscriber who joins
   * others waits for the next change.
   */
  readonly isAppWindowResizing$ = defer(() => {
    const view = this.document.defaultView;
    assertIsDefined(view, 'AppWindowService - documentRef.defaultView');
    return fromEvent(view, 'resize');
  }).pipe(
    switchMap(() =>
      timer(resizeEndMs).pipe(
        map(() => false),
        startWith(true),
      ),
    ),
    startWith(false),
    distinctUntilChanged(),
    share(),
  );
}
