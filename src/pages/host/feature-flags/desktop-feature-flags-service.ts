import { Injectable, inject } from '@angular/core';
import {
  catchError,
  connect,
  defer,
  distinctUntilChanged,
  filter,
  map,
  merge,
  type Observable,
  of,
  switchMap,
  take,
  takeUntil,
  timer,
} from 'rxjs';
import { LoggerService } from '#shared/logging/logger-service';
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import { CoreGateway } from '../gateways/core-gateway';
import { FeatureFlagsService } from './feature-flags-service';
import { type Feature, featureAt } from './feature-tree';

const patienceMs = 20_000;

/** The group `desktop` of the feature tree, one flag at a time. */
@Injectable({ providedIn: 'root' })
export class DesktopFeatureFlagsService {
  private readonly featureFlags = inject(FeatureFlagsService);
  private readonly logger = createPrefixedLogger('[DesktopFeatureFlagsService]', inject(LoggerService));
  private readonly core = inject(CoreGateway);

  /** Who subscribes after the sign-in, as the frame does, must not wait for the next one. */
  private readonly signedIn$ = defer(() => merge(this.core.loggedIn$.pipe(take(1), filter(Boolean)), this.core.login$));

  readonly desktopFeatures$ = this.getFeatureSet('desktop');
  readonly listenNetworkListenerFeature$ = this.listenFeatureAvailability$('networkListener', false);
  readonly listenPreciseNetworkStatusFeature$ = this.listenFeatureAvailability$('preciseNetworkStatus', true);
  readonly listenExtensionsFeature$ = this.listenFeatureAvailability$('kessaExtensions', false);
  readonly listenEnablePerformanceFeature$ = this.listenFeatureAvailability$('enablePerformanceMetrics', false);

  getFeatureSet(group: string): Observable<Feature> {
    return this.featureFlags.getFeatures().pipe(map((tree) => featureAt(tree, group) ?? {}));
  }

  /** The flag after each sign-in, when it changes. The default stands in when it is late, also while signed out. */
  listenFeatureAvailability$(featureName: string, defaultValue: boolean): Observable<boolean> {
    const fallBack = (errorMessage: unknown) => {
      this.logger.debug('Failed to get feature availability, emitting default', {
        featureName,
        defaultValue,
        errorMessage,
      });
      return defaultValue;
    };
    const late$ = timer(patienceMs).pipe(map(() => fallBack('Timeout has occurred')));
    // The flag is still awaited meanwhile: a request under way when the time is up must not be lost.
    const defaultWhenLate = connect((flag$: Observable<boolean>) => merge(flag$, late$.pipe(takeUntil(flag$))));

    const flag$ = this.desktopFeatures$.pipe(
      map((group) => Boolean(featureAt(group, featureName) ?? defaultValue)),
      catchError((error) => of(fallBack(error?.message ?? error))),
      defaultWhenLate,
    );
    return this.signedIn$.pipe(
      switchMap(() => flag$),
      defaultWhenLate,
      distinctUntilChanged(),
    );
  }
}
