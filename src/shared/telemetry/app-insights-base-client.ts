/*
 * Filters log entries by level, strips credentials from them and passes them to an Application
 * Insights SDK as exceptions or traces. The calls go through `HeldCalls`, so entries logged early
 * wait until a subclass releases the loaded SDK.
 */
import { jsonStringifySafe } from '../logging/format-log-entry';
import { extractErrorFromEntry, type LogEntry } from '../logging/log-entry';
import { LogSeverityLevel } from '../logging/log-severity-level';
import { HeldCalls } from './held-calls';
import { withoutSecrets } from './without-secrets';

interface Item {
  properties: { data: string };
  time: Date;
}

/** What the SDKs for Node.js and for pages have in common. */
export interface LogTracker {
  trackException(exception: Item & { exception: Error }): void;
  trackTrace(trace: Item & { message: string; severity: number; severityLevel: number }): void;
}

/** Maps log entries onto Application Insights, the same way in every process. */
export abstract class AppInsightsBaseClient<Sdk extends LogTracker> {
  protected readonly telemetryClient = new HeldCalls<Sdk>();
  private traceLogLevel = LogSeverityLevel.system;

  trackLogEntry(safeEntry: LogEntry, level: LogSeverityLevel): void {
    // Errors need their own condition: the threshold starts at system, which ranks above error, so
    // the comparison alone would drop them.
    if (level !== LogSeverityLevel.error && level < this.traceLogLevel) return;
    const entry = withoutSecrets(safeEntry);
    // Data and time are fixed here, not inside the calls below, which may run much later.
    const item = { properties: { data: jsonStringifySafe(entry.data) }, time: new Date() };

    if (level === LogSeverityLevel.error) {
      const exception = extractErrorFromEntry(entry);
      this.telemetryClient.run((sdk) => sdk.trackException({ ...item, exception }));
    } else {
      const message = `${entry.label} ${entry.message}`;
      this.telemetryClient.run((sdk) => sdk.trackTrace({ ...item, message, severity: level, severityLevel: level }));
    }
  }

  enableInfoTracing(): void {
    this.traceLogLevel = LogSeverityLevel.info;
  }
}
