/*
 * Writes sanitised entries to the console, choosing the console method by severity once an entry
 * has passed the inherited level.
 */
import { formatLogEntry } from './format-log-entry';
import type { LogEntry } from './log-entry';
import { LogProcessor } from './log-processor';
import { LogSeverityLevel } from './log-severity-level';

/**
 * The console has no method called system, so those entries appear as warnings.
 */
const consoleMethods = {
  [LogSeverityLevel.debug]: 'debug',
  [LogSeverityLevel.info]: 'info',
  [LogSeverityLevel.warn]: 'warn',
  [LogSeverityLevel.error]: 'error',
  [LogSeverityLevel.system]: 'warn',
} as const;

export class ConsoleLogProcessor extends LogProcessor {
  log(level: LogSeverityLevel, safeEntry: LogEntry): void {
    if (level < this.logLevel) return;
    console[consoleMethods[level]](...formatLogEntry(safeEntry));
  }
}
