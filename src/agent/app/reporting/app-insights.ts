import { ApplicationInsights } from '@microsoft/applicationinsights-web';
import { type AppConfig, setTelemetryClient, withoutSecrets } from '../../model';

/** Returns what stops it again. */
export function startTelemetry(config: NonNullable<AppConfig['appInsights']>): () => void {
  const { instrumentationKey, disableAjaxTracking = true, disableFetchTracking = true } = config;
  const client = new ApplicationInsights({
    config: {
      instrumentationKey,
      disableAjaxTracking,
      disableFetchTracking,
      disableCookiesUsage: true,
      // The host's client keeps its queue there, under the same key.
      enableSessionStorageBuffer: false,
      // The SDK would fetch settings from a host of its own.
      extensionConfig: { AppInsightsCfgSyncPlugin: { blkCdnCfg: true } },
    },
  });
  client.loadAppInsights();
  // Tracked requests carry the session id in their address.
  client.addTelemetryInitializer((item) => {
    Object.assign(item, withoutSecrets({ baseData: item.baseData, data: item.data }));
  });
  setTelemetryClient(client);

  return () => {
    setTelemetryClient(undefined);
    void client.unload(false);
  };
}
