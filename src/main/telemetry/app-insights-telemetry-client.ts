/*
 * Queues metrics, events and contact changes until the SDK is loaded, and answers the pages that
 * ask for the telemetry configuration. `initialize` registers the channels and starts sampling,
 * `load` later hands the real client to the queue, and `dispose` flushes before it shuts the SDK
 * down. With telemetry disabled, no SDK is loaded and no sampling starts.
 */
import type { TelemetryClient } from 'applicationinsights';
import { hostPageLeft } from '#shared/channels/names';
import { NotificationConstants } from '#shared/channels/notification-constants';
import type { CoreConfiguration } from '#shared/configuration/entries';
import { AppInsightsBaseClient } from '#shared/telemetry/app-insights-base-client';
import type { PerformanceMetricsConfig } from '#shared/telemetry/telemetry-context';
import { channels } from '../messaging/channels';
import { startAppInsights } from './app-insights-sdk';
import { PerformanceAutoCollector } from './performance/performance-auto-collector';
import { getPerformanceMetricsConfig } from './telemetry-context';

/**
 * `contextObjects` isn't part of the metric that is sent: the SDK passes it to the telemetry
 * processors, which is how the process and its statistics reach them.
 */
export interface Metric {
  name: string;
  value: number;
  contextObjects?: object;
}

export interface TelemetryEvent {
  name: string;
  properties?: Record<string, string>;
}

/** The main process's reports to Application Insights. They are kept until `load`. */
export class AppInsightsTelemetryClient extends AppInsightsBaseClient<TelemetryClient> {
  private readonly telemetryConfig: PerformanceMetricsConfig;
  private readonly performanceCollector = new PerformanceAutoCollector((metric) => this.trackMetric(metric));
  /**
   * Undefined until `load` has started the SDK, hence the optional call in `dispose`.
   */
  private disposeSdk?: () => void;

  constructor(coreConfig: CoreConfiguration, deviceId: string) {
    super();
    this.telemetryConfig = getPerformanceMetricsConfig(coreConfig, deviceId);
  }

  initialize(): void {
    // Answered even when telemetry is disabled, with the same configuration that this process
    // uses, session included.
    channels.on(NotificationConstants.appInsightsTelemetryInitializedGet, ({ page }) =>
      channels.push(page, NotificationConstants.appInsightsTelemetryInitializedResponse, this.telemetryConfig),
    );
    channels.on(NotificationConstants.appInsightsTelemetryContactContext, (_event, contactId, email) =>
      this.setContactContext(contactId, email),
    );
    // Reports made after the host page is left must not carry the contact who was using it.
    channels.event(hostPageLeft).subscribe(() => this.setContactContext('', ''));
    channels.on(NotificationConstants.appInsightsTelemetryEnableInfoTracing, () => this.enableInfoTracing());

    // `load` won't release a client when telemetry is disabled, so nothing should go on waiting
    // for one.
    if (this.telemetryConfig.isEnabled) this.performanceCollector.start();
    else this.telemetryClient.close();
  }

  async load(showsDiagnostics: boolean): Promise<void> {
    if (!this.telemetryConfig.isEnabled) return;
    const { client, dispose } = await startAppInsights(this.telemetryConfig, showsDiagnostics);
    this.disposeSdk = dispose;
    this.telemetryClient.release(client);
  }

  /** Sends what waits for the next batch. */
  flush(): void {
    this.telemetryClient.loaded?.flush();
  }

  getSessionId(): string {
    return this.telemetryConfig.context.sessionId;
  }

  trackMetric(metric: Metric): void {
    // Taken now, because the callback may run only after `load`, and the report would otherwise
    // carry the time of loading.
    const time = new Date();
    this.telemetryClient.run((client) => client.trackMetric({ ...metric, time }));
  }

  trackEvent(event: TelemetryEvent): void {
    const time = new Date();
    this.telemetryClient.run((client) => client.trackEvent({ ...event, time }));
  }

  /** Waits for no network: what is pending goes to the SDK's store on disk, and the next run sends it. */
  dispose(): void {
    // The order matters: sampling stops before the last flush, and the SDK is disposed of only
    // after that flush has used it.
    this.performanceCollector.stop();
    this.telemetryClient.loaded?.flush({ isAppCrashing: true });
    this.telemetryClient.close();
    this.disposeSdk?.();
  }

  private setContactContext(contactId: string, email: string): void {
    // The tags belong to the client's context, so they apply to all that it sends from then on,
    // not to one report.
    this.telemetryClient.run(({ context: { tags, keys } }) => {
      tags[keys.userAuthUserId] = contactId;
      tags[keys.userAccountId] = email;
    });
  }
}
