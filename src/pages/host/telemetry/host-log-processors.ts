/*
 * Gives the logging setup its three outputs for the host page as one array under a single token.
 */
import { inject, type Provider } from '@angular/core';
import { IpcLogProcessor } from '#shared/logging/ipc-log-processor';
import { AppInsightsLogProcessor } from '#shared/telemetry/app-insights-log-processor';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';
import { LogProcessorsToken } from '../../common/logging/provide-logging';
import { DesktopOpenTelemetryLogProcessor } from './desktop-open-telemetry-log-processor';
import { HostAppInsightsTelemetryClient } from './host-app-insights-telemetry-client';

export const hostLogProcessors: Provider = {
  provide: LogProcessorsToken,
  // Runs in an injection context, which `inject` needs. The first two wrap an injected channel or
  // client; the third is itself injectable.
  useFactory: () => [
    new AppInsightsLogProcessor(inject(HostAppInsightsTelemetryClient)),
    new IpcLogProcessor(inject(BridgeChannelAdapter)),
    inject(DesktopOpenTelemetryLogProcessor),
  ],
};
