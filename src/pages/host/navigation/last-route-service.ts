import { Injectable, inject } from '@angular/core';
import { catchError, defer, map, type Observable, of, switchMap, tap } from 'rxjs';
import { withoutQuery } from '#shared/addresses/without-query';
import { LoggerService } from '#shared/logging/logger-service';
import { AppLoadingStateService } from '../core-api/app-loading-state-service';
import { CoreGateway } from '../gateways/core-gateway';
import { AppRoutes } from '../routing/app-routes';
import { StorageService } from '../storage/storage-service';
import { LocationService } from './location-service';

const lastRouteKey = 'appLastRoute';
const initialRouteKey = 'appInitialRoute';

/** After signing in, leads to the page that was asked for before, else to the one that was last open. */
@Injectable({ providedIn: 'root' })
export class LastRouteService {
  private readonly location = inject(LocationService);
  private readonly storage = inject(StorageService);
  private readonly core = inject(CoreGateway);
  private readonly loadingState = inject(AppLoadingStateService);
  private readonly logger = inject(LoggerService);
  private done = false;

  get canNavigateToInitialRoute(): boolean {
    return this.storedRoute(initialRouteKey) !== undefined;
  }

  initialize(): void {
    // A user who quits without signing out must not lead the next one to their own page.
    this.core.addAutoClearedSettingsKey(lastRouteKey);
    this.core.addAutoClearedSettingsKey(initialRouteKey);
    this.core.notAuthenticated$.subscribe(() => {
      this.storage.remove(lastRouteKey);
      this.storage.remove(initialRouteKey);
    });

    this.location.subscribeToNavigationEndEvents(({ urlAfterRedirects }) => {
      if (!urlAfterRedirects.startsWith(`/${AppRoutes.loading}`)) this.storage.set(lastRouteKey, urlAfterRedirects);
    });

    this.location.listenInitialRoute().subscribe(({ url }) => {
      if (this.done || this.canNavigateToInitialRoute || url.includes(AppRoutes.authentication)) return;
      this.storage.set(initialRouteKey, url);
      this.navigate(AppRoutes.loading, 'loading').subscribe();
    });
  }

  /** A link's plugin goes to its place by itself. Held back at the loading page, nothing would lead on from there. */
  stopHoldingBack(): void {
    this.done = true;
  }

  handlePostAuthNavigation(): Observable<boolean> {
    return this.loadingState.appReady$.pipe(
      switchMap(() => {
        const initialRoute = this.storedRoute(initialRouteKey);
        this.storage.remove(initialRouteKey);
        this.done = true;
        return initialRoute
          ? this.navigate(initialRoute, 'initial')
          : this.navigate(this.storedRoute(lastRouteKey), 'last opened');
      }),
    );
  }

  private navigate(target: string | undefined, label: 'initial' | 'last opened' | 'loading'): Observable<boolean> {
    const toDefaultPlace$ = defer(() => this.location.navigateToPluginUrl(AppRoutes.chat));
    if (!target) return toDefaultPlace$;

    const failure = `[LastRouteService] navigation to ${label} route failed`;
    const desiredUrl = withoutQuery(target);
    return defer(() => (this.location.isPathActive(target) ? of(true) : this.location.navigateByUrl(target))).pipe(
      // A route that no longer exists ends at the loading page, from which nothing leads on.
      map((navigated) => navigated && (label === 'loading' || !this.location.isPathActive(AppRoutes.loading))),
      tap((navigated) => {
        if (!navigated) this.logger.error(failure, { desiredUrl });
      }),
      catchError((error) => {
        this.logger.error(`${failure} with error`, { desiredUrl, errorMessage: error?.message });
        return of(false);
      }),
      switchMap((navigated) => {
        const overtakenByRealPage = label === 'loading' && this.done;
        return navigated || overtakenByRealPage ? of(navigated) : toDefaultPlace$;
      }),
    );
  }

  private storedRoute(key: string): string | undefined {
    const route = this.storage.get(key);
    return typeof route === 'string' && route !== '' && route !== AppRoutes.blank ? route : undefined;
  }
}
