/** Who reports: one process in one run. */
export interface TelemetryContext {
  applicationVersion: string;
  deviceId: string;
  deviceModel: string;
  deviceType: string;
  sessionId: string;
}

export interface PerformanceMetricsConfig {
  isEnabled: boolean;
  iKey: string;
  ingestionUrl: string;
  context: TelemetryContext & { cloudRole: string; cloudRoleInstance: string };
}

/**
 * The start time in milliseconds tells the runs of one device apart: "d1" at 1000 gives
 * "d1-session-1000".
 */
export function newSessionId(deviceId: string): string {
  return `${deviceId}-session-${Date.now()}`;
}

/**
 * Joins key and endpoint into the semicolon-separated form that Application Insights SDKs take.
 */
export function connectionStringOf({ iKey, ingestionUrl }: PerformanceMetricsConfig): string {
  return `InstrumentationKey=${iKey};IngestionEndpoint=${ingestionUrl}`;
}
