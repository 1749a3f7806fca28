import { jsonStringifySafe } from '../logging/format-log-entry';
import type { LogEntry } from '../logging/log-entry';
import { LogProcessor } from '../logging/log-processor';
import { LogSeverityLevel } from '../logging/log-severity-level';
import { HeldCalls } from './held-calls';
import type { OpenTelemetryLogger } from './open-telemetry-logger';
import { convertFromLogEntryToOtlpAttributes } from './otlp-attributes';
import { withoutSecrets } from './without-secrets';

export type UserDetails = Record<'userId' | 'userEmail' | 'userName', string>;

export const emptyUserDetails: UserDetails = { userId: '', userEmail: '', userName: '' };

const severityLevelToOTLP = {
  [LogSeverityLevel.debug]: 5,
  [LogSeverityLevel.info]: 9,
  [LogSeverityLevel.warn]: 13,
  [LogSeverityLevel.error]: 17,
  [LogSeverityLevel.system]: 1,
};

/** Turns entries into OpenTelemetry log records, and keeps them until the SDK has loaded. */
export abstract class OpenTelemetryLogProcessorBase extends LogProcessor {
  protected readonly sdk = new HeldCalls<OpenTelemetryLogger>();
  private userDetails = emptyUserDetails;
  private isDisposed = false;

  log(level: LogSeverityLevel, safeEntry: LogEntry): void {
    if (this.isDisposed || level < this.logLevel) return;
    const { label, message, data } = withoutSecrets(safeEntry);
    const logData = convertFromLogEntryToOtlpAttributes(data);
    const record = {
      timestamp: Date.now(),
      severityNumber: severityLevelToOTLP[level],
      severityText: LogSeverityLevel[level],
      body: `${label} ${message}`,
      attributes: {
        userDetails: this.userDetails,
        // The SDK drops the whole attribute for one member that isn't plain data.
        ...(logData === undefined ? {} : { logData: JSON.parse(jsonStringifySafe(logData)) }),
      },
    };
    this.sdk.run((logger) => logger.emit(record));
  }

  setUserDetails(userDetails: UserDetails): void {
    this.userDetails = userDetails;
  }

  /** Resolves once what the SDK holds is exported, or lost. Later entries are dropped. */
  async dispose(): Promise<void> {
    const { loaded } = this.sdk;
    this.isDisposed = true;
    this.sdk.close();
    await loaded?.dispose();
  }
}
