import { DOCUMENT, Injectable, inject } from '@angular/core';
import type { ApplicationInsights } from '@microsoft/applicationinsights-web';
import { AppInsightsBaseClient } from '#shared/telemetry/app-insights-base-client';
import type { PerformanceMetricsConfig } from '#shared/telemetry/telemetry-context';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { CorsDomainsSensitiveService } from '../http/cors-domains-sensitive-service';

/** The host window's way to Application Insights. Calls are kept until the SDK has loaded. */
@Injectable({ providedIn: 'root' })
export class HostAppInsightsTelemetryClient extends AppInsightsBaseClient<ApplicationInsights> {
  private readonly corsDomains = inject(CorsDomainsSensitiveService);
  private readonly configuration = inject(ConfigurationGateway);
  private readonly document = inject(DOCUMENT);

  /** Nothing until it has loaded. */
  get sdk(): ApplicationInsights | undefined {
    return this.telemetryClient.loaded;
  }

  async initialize(configPromise: Promise<PerformanceMetricsConfig>): Promise<void> {
    const metricsConfig = await configPromise;
    if (!metricsConfig.isEnabled) return this.telemetryClient.close();

    const { loadAppInsights } = await import('./app-insights-sdk');
    const sdk = loadAppInsights(metricsConfig, {
      correlationHeaderExcludedDomains: this.corsDomains.domains,
      untrackedAddresses: this.untrackedAddresses(),
    });
    this.telemetryClient.release(sdk);
    void sdk.flush();
  }

  withAppInsights<Result>(action: (sdk: ApplicationInsights) => Result): Result | undefined {
    return this.telemetryClient.run(action);
  }

  /** The page's own files, and the other services that it reports to: a failure to send is never itself sent. */
  private untrackedAddresses(): string[] {
    const { openTelemetryConfig, analyticsConfig } = this.configuration;
    const { heap, appcues, pendo } = analyticsConfig;
    const vendors = [heap, appcues, pendo].flatMap(({ scriptUrl, cspConnectSrc = [] }) =>
      scriptUrl ? [new URL('/', scriptUrl).href, ...cspConnectSrc] : [],
    );
    return [`${this.document.location.origin}/`, openTelemetryConfig.splunk.url, ...vendors];
  }
}
