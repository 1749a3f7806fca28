import type { LogEntry } from '../logging/log-entry';
import { LogProcessor } from '../logging/log-processor';
import type { LogSeverityLevel } from '../logging/log-severity-level';
import type { AppInsightsBaseClient, LogTracker } from './app-insights-base-client';

/** Applies no level of its own: the client decides what is traced. */
export class AppInsightsLogProcessor extends LogProcessor {
  constructor(private readonly client: Pick<AppInsightsBaseClient<LogTracker>, 'trackLogEntry'>) {
    super();
  }

  log(level: LogSeverityLevel, safeEntry: LogEntry): void {
    this.client.trackLogEntry(safeEntry, level);
  }
}
