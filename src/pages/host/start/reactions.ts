/*
 * Connects services that do not know each other: sign-in and sign-out drive analytics, links and
 * navigation, and the first navigation decides whether the start has succeeded. Most functions
 * inject what they need up front and then subscribe, because the callbacks run later, outside the
 * injection context. The subscriptions are not kept, so they last as long as their sources.
 */
import { DOCUMENT, inject } from '@angular/core';
import { NavigationEnd, NavigationError, Router } from '@angular/router';
import { filter, switchMap } from 'rxjs';
import { appResetNotifications } from '#shared/channels/missed-events';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { LoggerService } from '#shared/logging/logger-service';
import { MetricNames } from '#shared/logging/metric-names';
import { takeOne } from '#shared/streams/take-one';
import { AnalyticsService } from '../analytics/analytics-service';
import { CacheControlService } from '../cache/cache-control-service';
import { CoreGateway } from '../gateways/core-gateway';
import { HostProtocolService } from '../links/host-protocol-service';
import { TranslationProjects } from '../localization/translation-projects';
import { LocationService } from '../navigation/location-service';
import { StartupNavigationService } from '../navigation/startup-navigation-service';
import { AppRoutes } from '../routing/app-routes';
import { AppPerformanceMetricsService } from '../telemetry/app-performance-metrics-service';
import { WelcomeTourService } from '../welcome-tour/welcome-tour-service';
import { endStart, showStartFailure } from './start-failure';

// The steps of the start order that belong to no single service. Each is called in an injection context.

export function clearTranslationsOnCacheDrop(): void {
  // Injected here and not in the callback. Drops of any other kind than 'all' leave the
  // translations in place.
  const projects = inject(TranslationProjects);
  inject(CacheControlService)
    .dropCache$.pipe(filter((kind) => kind === 'all'))
    .subscribe(() => projects.clearCaches());
}

export function runAnalyticsWhileSignedIn(): void {
  const { login$, notAuthenticated$ } = inject(CoreGateway);
  const analytics = inject(AnalyticsService);
  login$.subscribe(() => analytics.initialize());
  notAuthenticated$.subscribe(() => analytics.dispose());
}

export function trackReadyTime(): void {
  const metrics = inject(AppPerformanceMetricsService);
  // With fetchStart at 5 and the clock at 1205, the metric is 1200. Without a navigation entry,
  // the clock's full value is reported.
  const fetchStart = metrics.getPerformanceNavigation()?.fetchStart ?? 0;
  metrics.trackMetric(MetricNames.hostAppReady, metrics.performanceNow() - fetchStart);
}

export function leaveOnSignOut(): void {
  const core = inject(CoreGateway);
  const links = inject(HostProtocolService);
  const location = inject(LocationService);
  const logger = inject(LoggerService);

  // Link handling stops before the page changes, so that no link event leads away from the
  // authentication page. It resumes at the next settingsReady$, through
  // handleLinksAfterStartupPages.
  core.notAuthenticated$.subscribe(({ status }) => {
    links.stopHandlingProtocolEvents();
    if (status === 'Not Authenticated') {
      logger.info('Logout happened', { status, navigateTo: 'authentication' });
      void location.navigateToAuthentication();
    } else {
      logger.info('Logout happened', { status, navigateTo: 'authentication failed' });
      location.navigateToAuthenticationFailed();
    }
    // Sent in both cases, after the navigation has been requested but without waiting for it to
    // end.
    core.notify(appResetNotifications);
  });
}

export function announceQuit(): void {
  const core = inject(CoreGateway);
  const document = inject(DOCUMENT);
  // A document without a window has no defaultView, and then nothing is registered.
  document.defaultView?.addEventListener('beforeunload', () => {
    // Opening a mail link raises the event too, and unloads nothing.
    if (document.activeElement?.getAttribute('href')?.toLowerCase().startsWith('mailto:')) return;
    core.notify(NotificationConstants.appBeforeQuit);
  });
}

/**
 * Only registers the page. It is shown when the startup navigation runs after a sign-in, and the
 * tour's own streams decide whether it opens and when it is finished.
 */
export function registerWelcomeTour(): void {
  const tour = inject(WelcomeTourService);
  inject(StartupNavigationService).registerStartupNavigationPage({
    order: 0,
    url: AppRoutes.welcomeTour,
    shouldNavigate$: tour.shouldBeShown$,
    interactionCompleted$: tour.tourFinished$,
  });
}

/** The first link event after a sign-in, an empty one if no link is pending, leads on to the user's page. */
export function handleLinksAfterStartupPages(): void {
  // If the settings become ready again while startup pages are still open, the earlier wait is
  // dropped and links start after the new one.
  const startupPages = inject(StartupNavigationService);
  const links = inject(HostProtocolService);
  inject(CoreGateway)
    .settingsReady$.pipe(switchMap(() => startupPages.navigateAndWaitForCompletion()))
    .subscribe(() => links.startHandlingProtocolEvents());
}

/**
 * Subscribes before it navigates, so that the outcome cannot be missed. The first end or error
 * settles the start: an end stops the watchdog and removes the notice, an error shows it. A
 * cancelled navigation settles nothing, and the wait goes on.
 */
export function openFirstScreen(): void {
  const router = inject(Router);
  router.events
    .pipe(takeOne((event) => event instanceof NavigationEnd || event instanceof NavigationError))
    .subscribe((event) => (event instanceof NavigationEnd ? endStart() : showStartFailure()));
  router.initialNavigation();
}
