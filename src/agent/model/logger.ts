/*
 * Passes log records to the registered transports, if their level is switched on. The level
 * methods and logUnder() all end in log(), which filters first, then runs the record through
 * withoutSecrets() and hands the result to each transport. Nothing is logged until setLogLevels()
 * has named a level and a transport has been added.
 */
import { withoutSecrets } from './secrets';

export type LogContext =
  | 'Call Management'
  | 'Call Conference'
  | 'Call Transfer'
  | 'Call Details'
  | 'Caller IDs'
  | 'Destinations'
  | 'Settings'
  | 'Classification'
  | 'Agent Status'
  | 'Authentication'
  | 'SignalR'
  | 'Chat Management'
  | 'Chat Message'
  | 'Chat Details'
  | 'Email'
  | 'Statistics'
  | 'Transcription Event'
  | 'Recent Call Summary'
  | 'Navigation'
  | 'Error Handling'
  | 'Configuration'
  | 'Comms Channel'
  | 'Mirrow Web Communications Channel';

export type LogLevel = 'info' | 'debug' | 'error' | 'trace' | 'warn';

export interface LogMessage {
  logContext: LogContext;
  message: string;
  contents?: unknown;
}

export interface LogRecord extends LogMessage {
  level: LogLevel;
}

export class AppLogger {
  private readonly transports = new Map<string, (record: LogRecord) => void>();
  private levels: readonly string[] = [];

  addTransport(type: string, send?: (record: LogRecord) => void): void {
    // The first transport of a type stays: adding it again, or without a function, does nothing,
    // so repeated setup doesn't double the output.
    if (send && !this.transports.has(type)) this.transports.set(type, send);
  }

  setLogLevels(levels?: readonly string[]): void {
    // Replaces the earlier levels; calling it without an argument switches logging off.
    this.levels = levels ?? [];
  }

  log(record: LogRecord): void {
    if (!this.levels.includes(record.level)) return;
    // Done once, before the loop, so no transport gets the raw record. They all receive the same
    // object and shouldn't change it.
    const cleaned = withoutSecrets(record);
    for (const send of this.transports.values()) send(cleaned);
  }

  info(message: LogMessage): void {
    this.log({ ...message, level: 'info' });
  }

  debug(message: LogMessage): void {
    this.log({ ...message, level: 'debug' });
  }

  error(message: LogMessage): void {
    this.log({ ...message, level: 'error' });
  }

  trace(message: LogMessage): void {
    this.log({ ...message, level: 'trace' });
  }

  warn(message: LogMessage): void {
    this.log({ ...message, level: 'warn' });
  }
}

export const appLogger = new AppLogger();

/**
 * Binds a context, so callers pass only a message and contents. It goes through the shared
 * appLogger, so its levels and transports apply.
 */
export function logUnder(logContext: LogContext) {
  return {
    debug: (message: string, contents?: unknown) => appLogger.debug({ logContext, message, contents }),
    info: (message: string, contents?: unknown) => appLogger.info({ logContext, message, contents }),
    error: (message: string, contents?: unknown) => appLogger.error({ logContext, message, contents }),
  };
}
