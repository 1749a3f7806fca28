import type { LogEntry } from './log-entry';
import { LogSeverityLevel } from './log-severity-level';

/** Takes entries to one destination. */
export abstract class LogProcessor {
  protected level = LogSeverityLevel.debug;

  get logLevel(): LogSeverityLevel {
    return this.level;
  }

  setLogLevel(level: LogSeverityLevel): void {
    this.level = level;
  }

  /** Drops what lies below `logLevel`. All processors share the entry, so none may change it. */
  abstract log(level: LogSeverityLevel, safeEntry: LogEntry): void;
}
