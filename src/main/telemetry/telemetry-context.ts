import type { CoreConfiguration } from '#shared/configuration/entries';
import {
  newSessionId,
  type PerformanceMetricsConfig,
  type TelemetryContext,
} from '#shared/telemetry/telemetry-context';
import { app } from '#shell';

export function getTelemetryContext(deviceId: string): TelemetryContext {
  return {
    applicationVersion: app.version,
    deviceId,
    deviceModel: 'kessa-client',
    deviceType: 'Desktop',
    sessionId: newSessionId(deviceId),
  };
}

export function getPerformanceMetricsConfig(
  { appInsights, productInformation }: CoreConfiguration,
  deviceId: string,
): PerformanceMetricsConfig {
  return {
    isEnabled: appInsights.isEnabled,
    iKey: appInsights.instrumentationKey,
    ingestionUrl: appInsights.ingestionUrl,
    context: {
      ...getTelemetryContext(deviceId),
      cloudRole: `${productInformation.shortName}-desktop-client`,
      cloudRoleInstance: 'Main',
    },
  };
}
