/*
 * Takes the user through the registered pages one at a time and emits once when the last is done.
 * concatMap() begins a visit only when the previous one has completed, and a visit without a
 * result completes too, so the run moves on.
 */
import { Injectable, inject } from '@angular/core';
import {
  catchError,
  concatMap,
  defer,
  EMPTY,
  endWith,
  filter,
  from,
  ignoreElements,
  type Observable,
  of,
  switchMap,
  take,
} from 'rxjs';
import { LoggerService } from '#shared/logging/logger-service';
import { LocationService } from './location-service';

export interface StartupNavigationPage {
  /** Lower first. */
  order: number;
  url: string;
  /**
   * Only the first value counts. A stream that stays silent holds up all later pages.
   */
  shouldNavigate$: Observable<boolean>;
  /**
   * Its first value ends the visit. It is subscribed to only once the page is open, so what a
   * plain subject emitted earlier is lost.
   */
  interactionCompleted$: Observable<unknown>;
}

/** The pages that a user passes after signing in, before the application's own. */
@Injectable({ providedIn: 'root' })
export class StartupNavigationService {
  private readonly location = inject(LocationService);
  private readonly logger = inject(LoggerService);
  private readonly pages: StartupNavigationPage[] = [];

  registerStartupNavigationPage(page: StartupNavigationPage): void {
    this.pages.push(page);
  }

  /**
   * Takes the pages known when it is called; later ones are left out. Without pages it emits at
   * once.
   */
  navigateAndWaitForCompletion(): Observable<void> {
    return from(this.pages.toSorted((a, b) => a.order - b.order)).pipe(
      concatMap((page) => this.visit(page)),
      ignoreElements(),
      endWith(undefined),
    );
  }

  private visit(page: StartupNavigationPage): Observable<unknown> {
    const { url } = page;
    return defer(() => page.shouldNavigate$).pipe(
      take(1),
      filter(Boolean),
      switchMap(() => (this.location.isPathActive(url) ? of(true) : this.location.navigate([url]))),
      filter(Boolean),
      switchMap(() => page.interactionCompleted$.pipe(take(1))),
      catchError((error) => {
        this.logger.error('[StartupNavigationService] failed to navigate/complete', {
          url,
          errorMessage: error?.message,
          stackTrace: error?.stack,
        });
        // An error passed on would end the whole run, and the remaining pages would never be
        // visited.
        return EMPTY;
      }),
    );
  }
}
