/*
 * Flattens an entry that reaches the level into one text, its parts joined by semicolons, and
 * sends it with the numeric level over the given channel.
 */
import { NotificationConstants } from '../channels/notification-constants';
import type { IpcRenderer } from '../channels/preloaded-api';
import { cutLogText } from './cut-log-text';
import { formatLogEntry } from './format-log-entry';
import type { LogEntry } from './log-entry';
import { LogProcessor } from './log-processor';
import type { LogSeverityLevel } from './log-severity-level';

/** Relays a page's entries to the main process, which writes them to the log file. */
export class IpcLogProcessor extends LogProcessor {
  constructor(private readonly channels: Pick<IpcRenderer, 'send'>) {
    super();
  }

  log(level: LogSeverityLevel, safeEntry: LogEntry): void {
    if (level < this.logLevel) return;
    // Cutting comes after joining, so the limit of 262144 characters holds for label, message and
    // data together.
    this.channels.send(NotificationConstants.loggerSendMessage, level, cutLogText(formatLogEntry(safeEntry).join(';')));
  }
}
