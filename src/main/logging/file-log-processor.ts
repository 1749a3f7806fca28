import { EOL } from 'node:os';
import { join } from 'node:path';
import rotator, { type RotatingStream } from 'file-stream-rotator';
import { formatLogEntry, jsonStringifySafe } from '#shared/logging/format-log-entry';
import { CoreLoggerLabels, type LogEntry } from '#shared/logging/log-entry';
import { LogProcessor } from '#shared/logging/log-processor';
import { LogSeverityLevel } from '#shared/logging/log-severity-level';
import { readAudit } from './log-audit';
import { removeOldLogs } from './remove-old-logs';

/** The writer deletes only the files that its audit file lists; the sweep at start takes what it has lost track of. */
const logFileExpiresDays = 30;

/** A record's further lines are indented, as those of a stack are already: no outside text can begin a record. */
const lineBreaks = /[\n\v\f\r\u0085\u2028\u2029](?![\n\t ])/g;

/** After a failure the file is left alone for so long, then opened anew: a full disk may have room again. */
const pauseMs = 60_000;

function reportFailure(error: unknown): void {
  console.error(CoreLoggerLabels.Logger, "The log file can't be written", error);
}

interface FileSettings {
  dirname: string;
  filename: string;
  datePattern: string;
  maxSize: string;
  maxFiles: string;
  auditFile: string;
}

/** Writes one file a day. A file that can't be written costs the log, never the application. */
export class FileLogProcessor extends LogProcessor {
  private writer?: RotatingStream;
  private reopen?: () => void;
  private failedAt?: number;
  private rotationHandler?: () => void;

  initialize(folder: string, logKeepingTime: string): void {
    const settings = {
      dirname: folder,
      filename: 'log-%DATE%.csv',
      datePattern: 'YYYY-MM-DD',
      maxSize: '10m',
      maxFiles: logKeepingTime,
      auditFile: join(folder, 'logger-audit-file.json'),
    };
    this.reopen = () => this.open(settings);
    this.reopen();
    if (!this.writer) return;

    this.system('Logger was initialized', settings);
    removeOldLogs(folder, logFileExpiresDays).then(
      (result) => this.system('Old logs removed successfully', result),
      (error: Error) => this.system('Old logs removal failed with error', error.message),
    );
  }

  private open(settings: FileSettings): void {
    this.failedAt = undefined;
    try {
      // A writer that opens with its audit reads its own path as a pattern, and throws in a folder such as "c++".
      this.writer = rotator.getStream({
        filename: join(settings.dirname, settings.filename),
        frequency: 'custom',
        date_format: settings.datePattern,
        size: settings.maxSize,
        end_stream: true,
        verbose: false,
        file_options: { flags: 'a' },
      });
      this.writer.auditLog = readAudit(settings.auditFile, settings.maxFiles);
    } catch (error) {
      this.failed(error);
      return;
    }
    // The writer doesn't pass on the errors of its file, such as a full disk: unheard, they would end the process.
    this.writer.on('error', (error) => this.failed(error));
    this.writer.on('rotate', () => this.rotationHandler?.());
  }

  private failed(error: unknown): void {
    this.failedAt = Date.now();
    reportFailure(error);
  }

  setRotationHandler(handler: () => void): void {
    this.rotationHandler = handler;
  }

  log(level: LogSeverityLevel, safeEntry: LogEntry): void {
    if (level >= this.logLevel) this.write(level, formatLogEntry(safeEntry).join(';'));
  }

  /** Writes a ready text, whatever the processor's level. */
  write(level: LogSeverityLevel, text: string): void {
    this.writeLine(level, text, '');
  }

  async dispose(): Promise<void> {
    const file = this.writer;
    this.writer = undefined;
    if (file) await new Promise<void>((resolve) => file.end(() => resolve()));
  }

  /** A record for the file alone. */
  system(message: string, ...data: unknown[]): void {
    this.writeLine(LogSeverityLevel.system, CoreLoggerLabels.MainProcess, message, jsonStringifySafe(data));
  }

  private writeLine(level: LogSeverityLevel, ...fields: string[]): void {
    const line = [new Date().toISOString(), LogSeverityLevel[level], ...fields].join('; ').replace(lineBreaks, '$&\t');
    if (this.writer && this.failedAt && Date.now() - this.failedAt >= pauseMs) this.reopen?.();
    try {
      this.writer?.write(`${line}${EOL}`);
    } catch (error) {
      reportFailure(error);
    }
  }
}
