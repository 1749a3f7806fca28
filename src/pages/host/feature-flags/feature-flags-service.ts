/*
 * Merges default, build, server and override feature trees into one, and keeps a separate list of
 * enabled paths. `getFeatures` takes one fallback tree and hands the request cache
 * `requestFeatures` as the way to fetch. That request runs through `recalculateFeatures` and
 * `getUserFeatures`, and its result also feeds `featuresChange$`. `initialize` reads from
 * `CoreGateway`, so it has to run after that gateway's `bootstrap`.
 */
import { Injectable, InjectionToken, inject } from '@angular/core';
import { BehaviorSubject, defer, map, type Observable, shareReplay, switchMap, take, tap, withLatestFrom } from 'rxjs';
import { combineUrl } from '#shared/addresses/combine-url';
import { LoggerService } from '#shared/logging/logger-service';
import { type AnswerOf, endpoints } from '#shared/service-api/endpoints';
import { RequestCacheService } from '../cache/request-cache-service';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { CoreGateway } from '../gateways/core-gateway';
import { defaultFeatures } from './default-features';
import { FeatureFlagsOverrideEventService } from './feature-flags-override-event-service';
import {
  type FeatureTree,
  isFeatureTree,
  listEnabledFeatures,
  mergeFeatureTrees,
  normalizeServerFeatures,
} from './feature-tree';

export const FeatureFlagsServiceConfig = new InjectionToken<{
  defaultFeatures: FeatureTree;
  buildFeatures: FeatureTree;
}>('[FeatureFlagsService] FeatureFlagsServiceConfig', { factory: () => ({ defaultFeatures, buildFeatures: {} }) });

const featuresStorageKey = 'features';
const cacheKey = 'feature-flags-response';

/** The feature tree. Highest first: override flags, build flags, the service's tree for the user, the defaults. */
@Injectable({ providedIn: 'root' })
export class FeatureFlagsService {
  private readonly config = inject(FeatureFlagsServiceConfig);
  private readonly core = inject(CoreGateway);
  private readonly cache = inject(RequestCacheService);
  private readonly configuration = inject(ConfigurationGateway);
  private readonly overrides$ = inject(FeatureFlagsOverrideEventService).featureFlags$;
  private readonly logger = inject(LoggerService);
  private readonly enabledFeatures = new BehaviorSubject<string[]>([]);
  private signOuts = 0;

  /**
   * An override change clears the cached response before the new fallback is passed on, so no tree
   * merged with the old overrides is served under `cacheKey`. Sitting above `shareReplay`, the
   * clearing runs once per override change and not once per caller.
   */
  private readonly fallback$ = this.overrides$.pipe(
    map((overrides) => mergeFeatureTrees(this.config.defaultFeatures, this.config.buildFeatures, overrides)),
    tap(() => this.cache.clear(cacheKey)),
    shareReplay(1),
  );

  /** The paths of what is enabled in the tree that last came from the service; empty while signed out. */
  readonly featuresChange$ = this.enabledFeatures.pipe(map((paths) => [...paths]));

  initialize(): void {
    this.core.registerT1Scopes([endpoints.features.scope]);
    this.core.addAutoClearedSettingsKey(featuresStorageKey);
    this.core.dropCache$.subscribe(() => {
      this.logger.info('[FeatureFlagsService]: Clear features cache', { featuresStorageKey, cacheKey });
      this.core.removeSettingsItem(featuresStorageKey);
      this.cache.clear(cacheKey);
    });
    this.core.notAuthenticated$.subscribe(() => {
      this.signOuts++;
      this.enabledFeatures.next([]);
    });
  }

  /** One tree, and never an error: without the service the last stored tree serves, else the defaults. */
  getFeatures(): Observable<FeatureTree> {
    // `take(1)` fixes the fallback for this call; a later override change does not restart a
    // running request.
    return this.fallback$.pipe(
      take(1),
      switchMap((fallback) =>
        this.cache
          .getOrCreateCachedRequest(() => this.requestFeatures(), cacheKey, featuresStorageKey, fallback)
          .pipe(map((tree) => (isFeatureTree(tree) ? tree : fallback))),
      ),
    );
  }

  recalculateFeatures(): Observable<FeatureTree> {
    return this.getUserFeatures().pipe(
      withLatestFrom(this.overrides$),
      map(([features, overrides]) => mergeFeatureTrees(features, this.config.buildFeatures, overrides)),
    );
  }

  getUserFeatures(): Observable<FeatureTree> {
    // `defer` reads the client and the address at subscription, so a gateway that is not ready yet
    // becomes an error of the stream instead of an exception in the caller. A null body normalizes
    // to the defaults.
    return defer(() =>
      this.core.t1AuthorizedHttpClient.get<AnswerOf<'features'> | null>(
        combineUrl(this.configuration.apiUrl, endpoints.features.path),
      ),
    ).pipe(map((body) => normalizeServerFeatures(body?.features, this.config.defaultFeatures)));
  }

  private requestFeatures(): Observable<FeatureTree> {
    // A response that arrives after a sign-out must not refill the list which the sign-out
    // emptied. If the count was 0 at the start and is 1 now, the tree is still returned but its
    // paths are not published.
    const signOutsAtStart = this.signOuts;
    return this.recalculateFeatures().pipe(
      tap((tree) => {
        if (this.signOuts === signOutsAtStart) this.enabledFeatures.next(listEnabledFeatures(tree));
      }),
    );
  }
}
