import { TestBed } from '@angular/core/testing';
import { NavigationEnd, Router } from '@angular/router';
import { of, Subject } from 'rxjs';
import { expect, it, vi } from 'vitest';
import { HostStage } from '../../testing/host-stage';
import { FeatureFlagsService } from '../feature-flags/feature-flags-service';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { ContactsGateway } from '../gateways/contacts-gateway';
import { AppPerformanceMetricsService } from './app-performance-metrics-service';
import { PerformanceMetricsService } from './performance-metrics-service';

const sdk = vi.hoisted(() => ({
  context: { session: { id: 'session-1' }, telemetryTrace: { traceID: 'trace-1' } },
  trackMetric: vi.fn(),
  trackEvent: vi.fn(),
  setAuthenticatedUserContext: vi.fn(),
  clearAuthenticatedUserContext: vi.fn(),
  flush: vi.fn(),
}));
vi.mock('./app-insights-sdk', () => ({ loadAppInsights: () => sdk }));

function start() {
  vi.clearAllMocks();
  const events = new Subject<unknown>();
  const features = { desktop: { enablePerformanceMetrics: false } };
  const configuration = {
    appInsightsConfig: { isEnabled: true },
    openTelemetryConfig: { splunk: { url: 'https://collector.example' } },
    analyticsConfig: { heap: {}, appcues: {}, pendo: {} },
    productInformation: { shortName: 'Orvane' },
  };
  const stage = new HostStage(
    { provide: Router, useValue: { events } },
    { provide: ConfigurationGateway, useValue: configuration },
    { provide: FeatureFlagsService, useValue: { getFeatures: () => of(features) } },
    { provide: ContactsGateway, useValue: { currentContact$: of({ legacyId: '7', email: 'robin@example' }) } },
  );
  const metrics = TestBed.inject(AppPerformanceMetricsService);
  const initialized = metrics.initialize(TestBed.inject(Router));
  const navigate = (url: string) => events.next(new NavigationEnd(1, '/', url));
  async function showFirstScreen() {
    navigate('/authentication');
    await vi.advanceTimersByTimeAsync(1000);
    await initialized;
  }
  return { stage, metrics, features, navigate, showFirstScreen };
}

it('keeps events and a sign-in that come before the first screen for the SDK', async () => {
  const { stage, metrics, showFirstScreen } = start();
  metrics.trackEvent('early', { a: 1 });
  stage.signIn();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(metrics.getFeedbackId()).toBe('#UnavailableFeedbackId');

  await showFirstScreen();
  expect(sdk.trackEvent).toHaveBeenCalledExactlyOnceWith({ name: 'early', properties: { a: 1 } });
  expect(sdk.setAuthenticatedUserContext).toHaveBeenCalledWith('7', 'robin@example');
  expect(metrics.getFeedbackId()).toBe('#session-1_trace-1');
  stage.signOut();
  expect(sdk.clearAuthenticatedUserContext).toHaveBeenCalledOnce();
});

it('measures the first navigation from the latest sign-in, and reports its path without the query', async () => {
  const { stage, navigate, showFirstScreen } = start();
  await showFirstScreen();
  for (const wait of [5000, 300]) {
    stage.signIn();
    vi.advanceTimersByTime(wait);
  }
  navigate('/main/chat?code=secret');
  navigate('/main/settings');
  expect(sdk.trackMetric.mock.calls).toMatchObject([[{ average: 300, properties: { path: '/main/chat' } }]]);
});

it('asks the main process for its statistics once a sign-in brings the flag', () => {
  const { stage, features } = start();
  TestBed.inject(PerformanceMetricsService).initialize();
  stage.signIn();
  expect(stage.bridge.sentOn('metrics:feature-enabled')).toEqual([]);
  features.desktop.enablePerformanceMetrics = true;
  stage.signIn();
  expect(stage.bridge.sentOn('metrics:feature-enabled')).toEqual([[]]);
});
