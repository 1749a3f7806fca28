import http from 'node:http';
import https from 'node:https';
import { join } from 'node:path';
import { connectionStringOf, type PerformanceMetricsConfig } from '#shared/telemetry/telemetry-context';
import { app } from '#shell';
import { customMetricDatatelemetryProcessor } from './performance/performance-counters';

/** Loads and starts the SDK. @param showsDiagnostics Writes the SDK's own messages to the console. */
export async function startAppInsights(config: PerformanceMetricsConfig, showsDiagnostics: boolean) {
  // Read while the SDK loads. It would report on itself to a host of its own, and patch the loading of modules.
  process.env.APPLICATION_INSIGHTS_NO_STATSBEAT = 'true';
  process.env.APPLICATION_INSIGHTS_NO_DIAGNOSTIC_CHANNEL = 'true';
  const { default: sdk } = await import('applicationinsights');

  const setup = sdk.setup(connectionStringOf(config));
  // Plain HTTP leads to this machine only. What else needs a proxy, Node.js itself can send there since version 22, and
  // then refuses the SDK's own way.
  Object.assign(sdk.defaultClient.config, { httpAgent: new http.Agent(), proxyHttpUrl: undefined });
  if (process.env.NODE_USE_ENV_PROXY)
    Object.assign(sdk.defaultClient.config, { httpsAgent: https.globalAgent, proxyHttpsUrl: undefined });
  setup
    .setAutoDependencyCorrelation(true)
    .setAutoCollectRequests(false)
    .setAutoCollectPerformance(false, false)
    .setAutoCollectExceptions(false)
    .setAutoCollectDependencies(false)
    .setAutoCollectConsole(false, false)
    .setAutoCollectPreAggregatedMetrics(false)
    .setAutoCollectHeartbeat(false)
    .setUseDiskRetryCaching(true)
    .setInternalLogging(showsDiagnostics, showsDiagnostics)
    .setSendLiveMetrics(false);

  const client = sdk.defaultClient;
  // By default, in a temporary folder that belongs to the first user of the machine who needs it.
  Reflect.set(client.channel._sender, '_tempDir', join(app.folder('userData'), 'unsent-telemetry'));
  const { tags, keys } = client.context;
  for (const [name, value] of Object.entries(config.context)) tags[keys[name as keyof typeof config.context]] = value;
  client.addTelemetryProcessor(customMetricDatatelemetryProcessor);
  setup.start();
  return { client, dispose: sdk.dispose };
}
