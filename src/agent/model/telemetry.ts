/*
 * Sends traces to whichever Application Insights client was set last, with session ids and launch
 * codes hidden.
 */
import type { ApplicationInsights } from '@microsoft/applicationinsights-web';
import { withoutSecrets } from './secrets';

type TelemetryClient = Pick<ApplicationInsights, 'trackTrace'>;

const informationSeverity = 1;
let agentTelemetryClient: TelemetryClient | undefined;

export function setTelemetryClient(client: TelemetryClient | undefined): void {
  agentTelemetryClient = client;
}

export function traceToAppInsights(message: string, properties: Record<string, unknown>): void {
  // Without a client the trace is dropped, not queued, and the optional call skips the copying as
  // well.
  agentTelemetryClient?.trackTrace(withoutSecrets({ message, severityLevel: informationSeverity, properties }));
}
