import { ApplicationInsights, type ITelemetryItem, PageViewPerformance } from '@microsoft/applicationinsights-web';
import { connectionStringOf, type PerformanceMetricsConfig } from '#shared/telemetry/telemetry-context';
import { withoutSecrets } from '#shared/telemetry/without-secrets';

export interface RequestRules {
  /** Hosts that refuse a request with correlation headers. */
  correlationHeaderExcludedDomains: string[];
  /** Beginnings of the addresses whose requests are not reported. A star stands for any name or port. */
  untrackedAddresses: string[];
}

const beginning = (address: string) => new RegExp(`^${address.replace(/[^\w*]/g, '\\$&').replaceAll('*', '[^/]*')}`);

/** Starts the web SDK. Import this file on demand only. */
export function loadAppInsights(metricsConfig: PerformanceMetricsConfig, rules: RequestRules): ApplicationInsights {
  const untracked = rules.untrackedAddresses.map(beginning);
  const sdk = new ApplicationInsights({
    config: {
      connectionString: connectionStringOf(metricsConfig),
      maxAjaxCallsPerView: -1,
      enableCorsCorrelation: true,
      isBeaconApiDisabled: false,
      // What waits when the page ends must fit into a beacon.
      maxBatchSizeInBytes: 32 * 1024,
      correlationHeaderExcludedDomains: rules.correlationHeaderExcludedDomains,
      excludeRequestFromAutoTrackingPatterns: untracked,
      // Nothing of one user stays in the profile for the next.
      disableCookiesUsage: true,
      enableSessionStorageBuffer: false,
      // What nothing caught is in the log, which is reported.
      disableExceptionTracking: true,
      // The SDK would report its own failures, and fetch settings from a host of its own.
      loggingLevelTelemetry: 0,
      extensionConfig: { AppInsightsCfgSyncPlugin: { blkCdnCfg: true } },
    },
  });
  sdk.loadAppInsights();

  const { applicationVersion, deviceId, deviceModel, deviceType, sessionId } = metricsConfig.context;
  const { application, device, session } = sdk.context;
  application.ver = applicationVersion;
  Object.assign(device, { id: deviceId, model: deviceModel, deviceClass: deviceType });
  session.id = sessionId;
  // The SDK's own check misses a request whose address is a URL object.
  sdk.addDependencyInitializer(({ item }) => !untracked.some((address) => address.test(item.target ?? '')));
  sdk.addTelemetryInitializer((envelope) => envelopeHandler(envelope, metricsConfig));
  return sdk;
}

function envelopeHandler(envelope: ITelemetryItem, { context }: PerformanceMetricsConfig): boolean {
  // The page comes from the disk: its load says nothing of the network.
  if (envelope.baseType === PageViewPerformance.dataType) return false;
  const { baseData, data, ext } = envelope;
  Object.assign(envelope, withoutSecrets({ baseData, data, ext }));
  envelope.tags = Object.assign(envelope.tags ?? {}, {
    'ai.cloud.role': context.cloudRole,
    'ai.cloud.roleInstance': context.cloudRoleInstance,
  });
  return true;
}
