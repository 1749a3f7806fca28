/*
 * Takes log calls of five severities, makes one entry of each, sanitises it and passes the same
 * result to a list of processors, the console's first. Sanitising comes before the processors
 * compare levels, so a call that they drop still pays for it. A change of level goes to every
 * processor, and the first one's level stands for all when old and new are compared. A filter
 * affects only entries logged after it was registered.
 */
import type { LoggerOptions } from '../configuration/entries';
import { ConsoleLogProcessor } from './console-log-processor';
import { CoreLoggerLabels, type LogEntry } from './log-entry';
import type { LogProcessor } from './log-processor';
import { LogSeverityLevel, severityLevelToLoggerMethodMap } from './log-severity-level';
import { getStrippedEntry, type LogPropertiesFilter, replacePrivateProperties, securityReplacer } from './sanitise';

/** A process's logger: sanitises each entry once and hands it to every processor. Logging never throws. */
export class LoggerService {
  protected logProcessors: LogProcessor[];
  private readonly propertiesFilters: LogPropertiesFilter[] = [];

  constructor(
    readonly label: string,
    processors: readonly LogProcessor[],
  ) {
    this.logProcessors = [new ConsoleLogProcessor(), ...processors];
  }

  system(messageOrEntry: string | LogEntry, ...data: unknown[]): void {
    this.log(LogSeverityLevel.system, messageOrEntry, data);
  }

  error(messageOrEntry: string | LogEntry, ...data: unknown[]): void {
    this.log(LogSeverityLevel.error, messageOrEntry, data);
  }

  warn(messageOrEntry: string | LogEntry, ...data: unknown[]): void {
    this.log(LogSeverityLevel.warn, messageOrEntry, data);
  }

  info(messageOrEntry: string | LogEntry, ...data: unknown[]): void {
    this.log(LogSeverityLevel.info, messageOrEntry, data);
  }

  debug(messageOrEntry: string | LogEntry, ...data: unknown[]): void {
    this.log(LogSeverityLevel.debug, messageOrEntry, data);
  }

  log(level: LogSeverityLevel, messageOrEntry: string | LogEntry, data: unknown[]): void {
    // A ready entry brings its own label and data; the data argument counts only with a plain
    // message.
    const entry =
      typeof messageOrEntry === 'string' ? { label: this.label, message: messageOrEntry, data } : messageOrEntry;
    const safeEntry = this.getSafeForLoggingEntry(entry);
    for (const processor of this.logProcessors) {
      try {
        processor.log(level, safeEntry);
      } catch (error) {
        // Goes straight to the console, because logging through this service would call the
        // failing processor again.
        console.error(CoreLoggerLabels.Logger, 'A log processor failed', error);
      }
    }
  }

  /** A level that has no such name leaves the level as it is. */
  setLogOptions(loggerOptions: Pick<LoggerOptions, 'level'>, detailed: boolean): void {
    // The index serves as the level's number because the names stand in the enum's order: "error"
    // gives 3, an unknown name -1. With detailed set, the given level is not looked at.
    const level = severityLevelToLoggerMethodMap.indexOf(detailed ? 'debug' : loggerOptions.level);
    if (level >= 0) this.setLogLevel(level);
  }

  setLogLevel(newLevel: LogSeverityLevel): void {
    const oldLevel = this.logProcessors[0]?.logLevel;
    // Without this stop, setting the same level again would log another change.
    if (oldLevel === undefined || oldLevel === newLevel) return;
    for (const processor of this.logProcessors) processor.setLogLevel(newLevel);
    // Logged after the change but at system, the highest level, so the line gets through even when
    // the new level is error.
    this.system({
      label: CoreLoggerLabels.Logger,
      message: 'Logger level was changed',
      data: [{ oldLevel: LogSeverityLevel[oldLevel], newLevel: LogSeverityLevel[newLevel] }],
    });
  }

  registerPropertiesFilter(filter: LogPropertiesFilter): void {
    this.propertiesFilters.push(filter);
  }

  getSafeForLoggingEntry(entry: LogEntry): LogEntry {
    try {
      const stripped = getStrippedEntry(entry);
      // The label must equal the scope exactly. Filters work on the stripped copy, so they may
      // find "stripped value" where the caller had something else.
      const filters = this.propertiesFilters.filter(({ scope }) => scope === entry.label);
      return filters.length > 0 ? { ...stripped, data: replacePrivateProperties(stripped.data, filters) } : stripped;
    } catch {
      // A getter or a filter threw: what could not be sanitised is not logged.
      return { ...entry, data: [securityReplacer] };
    }
  }
}
