import { Injectable, inject } from '@angular/core';
import { NavigationEnd, type Router, RoutesRecognized } from '@angular/router';
import { filter, map, switchMap, take } from 'rxjs';
import { withoutQuery } from '#shared/addresses/without-query';
import { MetricNames } from '#shared/logging/metric-names';
import { FeatureFlagsService } from '../feature-flags/feature-flags-service';
import { featureAt } from '../feature-flags/feature-tree';
import { ContactsGateway } from '../gateways/contacts-gateway';
import { CoreGateway } from '../gateways/core-gateway';
import { afterFirstScreen } from './after-first-screen';
import { HostAppInsightsTelemetryClient } from './host-app-insights-telemetry-client';
import { TelemetrySyncService } from './telemetry-sync-service';

type Properties = Record<string, unknown>;

/** Events and metrics of the host and its plugins, and what the host reports by itself: page views and the user. */
@Injectable({ providedIn: 'root' })
export class AppPerformanceMetricsService {
  private readonly client = inject(HostAppInsightsTelemetryClient);
  private readonly telemetrySync = inject(TelemetrySyncService);
  private readonly core = inject(CoreGateway);
  private readonly contacts = inject(ContactsGateway);
  private readonly featureFlags = inject(FeatureFlagsService);

  /** Listens at once, so that nothing before the SDK's load is missed. Resolves when it has loaded, or is off. */
  initialize(router: Router): Promise<void> {
    this.followInfoTracingFlag();
    this.trackFirstNavigation(router);
    this.trackPageViews(router);
    this.trackUser();
    const config = this.telemetrySync.syncConfig();
    return this.client.initialize(afterFirstScreen(router).then(() => config));
  }

  trackEvent(name: string, properties?: Properties): void {
    this.client.withAppInsights((sdk) => sdk.trackEvent({ name, properties }));
  }

  trackMetric(name: string, average: number, properties?: Properties): void {
    this.client.withAppInsights((sdk) => sdk.trackMetric({ name, average, properties }));
  }

  /** One event that carries the time from `start` to `stop`. */
  getTrackableMetric(name: string) {
    return {
      start: () => void this.client.withAppInsights((sdk) => sdk.startTrackEvent(name)),
      stop: (properties?: Record<string, string>) =>
        void this.client.withAppInsights((sdk) => sdk.stopTrackEvent(name, properties)),
    };
  }

  /** What support needs to find this session's reports. */
  getFeedbackId(): string {
    const context = this.client.sdk?.context;
    const [sessionId, traceId] = [context?.session?.id, context?.telemetryTrace?.traceID];
    return sessionId && traceId ? `#${sessionId}_${traceId}` : '#UnavailableFeedbackId';
  }

  getEntriesByName(name: string): PerformanceEntryList {
    return performance.getEntriesByName(name);
  }

  getPerformanceNavigation(): PerformanceNavigationTiming | undefined {
    return performance.getEntriesByType('navigation')[0] as PerformanceNavigationTiming | undefined;
  }

  performanceNow(): number {
    return performance.now();
  }

  private followInfoTracingFlag(): void {
    this.core.login$
      .pipe(
        switchMap(() => this.featureFlags.getFeatures()),
        filter((tree) => Boolean(featureAt(tree, 'core', 'logging', 'appInsightsEnableInfoTracing'))),
      )
      .subscribe(() => this.client.enableInfoTracing());
  }

  private trackFirstNavigation(router: Router): void {
    const nextEnd$ = router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      take(1),
    );
    this.core.login$
      .pipe(
        map(() => this.performanceNow()),
        switchMap((loginTime) => nextEnd$.pipe(map(({ urlAfterRedirects }) => ({ loginTime, urlAfterRedirects })))),
      )
      .subscribe(({ loginTime, urlAfterRedirects }) =>
        this.trackMetric(MetricNames.firstNavigationDone, this.performanceNow() - loginTime, {
          path: withoutQuery(urlAfterRedirects),
        }),
      );
  }

  private trackPageViews(router: Router): void {
    router.events.pipe(filter((event) => event instanceof RoutesRecognized)).subscribe(({ urlAfterRedirects }) => {
      this.client.withAppInsights((sdk) => sdk.trackPageView({ uri: withoutQuery(urlAfterRedirects) }));
    });
  }

  private trackUser(): void {
    const { login$, notAuthenticated$ } = this.core;
    login$
      .pipe(switchMap(() => this.contacts.currentContact$.pipe(take(1))))
      .subscribe(({ legacyId, email }) =>
        this.client.withAppInsights((sdk) => sdk.setAuthenticatedUserContext(legacyId, email)),
      );
    notAuthenticated$.subscribe(() => this.client.withAppInsights((sdk) => sdk.clearAuthenticatedUserContext()));
  }
}
