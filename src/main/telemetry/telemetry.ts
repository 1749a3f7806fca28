import { setTimeout as sleep } from 'node:timers/promises';
import type { CoreConfiguration } from '#shared/configuration/entries';
import { AppInsightsLogProcessor } from '#shared/telemetry/app-insights-log-processor';
import { AppInsightsTelemetryClient } from './app-insights-telemetry-client';
import { OpenTelemetryLogProcessor } from './open-telemetry-log-processor';

/** How long a collector that doesn't answer may hold up a quit. */
const quitLimitMs = 1500;

export interface TelemetryOptions {
  coreConfig: CoreConfiguration;
  deviceId: string;
  /** The SDKs' own messages go to the console. */
  showsDiagnostics: boolean;
  /** Must not reach a telemetry processor. */
  onLoadFailure(error: unknown): void;
}

/** The main process's two destinations beyond this machine, whose SDKs load late and only when switched on. */
export class Telemetry {
  readonly appInsights: AppInsightsTelemetryClient;
  readonly appInsightsLogProcessor: AppInsightsLogProcessor;
  readonly openTelemetryLogProcessor: OpenTelemetryLogProcessor;
  private loading?: Promise<unknown>;

  constructor(private readonly options: TelemetryOptions) {
    const { coreConfig, deviceId } = options;
    this.appInsights = new AppInsightsTelemetryClient(coreConfig, deviceId);
    this.appInsightsLogProcessor = new AppInsightsLogProcessor(this.appInsights);
    this.openTelemetryLogProcessor = new OpenTelemetryLogProcessor(coreConfig, deviceId);
  }

  initialize(): void {
    this.appInsights.initialize();
    this.openTelemetryLogProcessor.initialize();
  }

  /** Loads the SDKs, and sends what was kept for them. Never rejects. */
  async start(): Promise<void> {
    await this.load();
    this.appInsights.flush();
  }

  /** Loads the SDKs too: a run that ends before its first window has the most to tell. */
  async dispose(): Promise<void> {
    const finish = async () => {
      await this.load();
      this.appInsights.dispose();
      await this.openTelemetryLogProcessor.dispose();
    };
    await Promise.race([finish(), sleep(quitLimitMs, undefined, { ref: false })]);
  }

  private load(): Promise<unknown> {
    const { showsDiagnostics, onLoadFailure } = this.options;
    this.loading ??= Promise.all(
      [this.appInsights, this.openTelemetryLogProcessor].map((sdk) => sdk.load(showsDiagnostics).catch(onLoadFailure)),
    );
    return this.loading;
  }
}
