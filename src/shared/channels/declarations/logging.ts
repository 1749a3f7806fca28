/*
 * Declares the channels for log lines, log export, telemetry and diagnostic endpoints. Pages send
 * log text, options and export orders, which are checked here, and the main process pushes
 * options, metrics and telemetry settings back. The telemetry getters are one-way messages whose
 * answer comes on a separate push channel, so a page must be listening there before the answer
 * arrives.
 */
import * as v from 'valibot';
import { loggerOptionsSchema } from '../../configuration/core-schema';
import type { LoggerOptions } from '../../configuration/entries';
import { longestLogText } from '../../logging/cut-log-text';
import { LogSeverityLevel } from '../../logging/log-severity-level';
import type { PerformanceMetricsConfig, TelemetryContext } from '../../telemetry/telemetry-context';
import { meetingClientProcessMetrics } from '../meetings';
import { clearDiagnosticHandlers, EnablePerformanceMetrics, LoggerQueries, registerDiagnosticHandler } from '../names';
import { NotificationConstants } from '../notification-constants';
import { type Checked, message, push, request } from './kinds';
import { address, name, record, text } from './values';

const level = v.enum(LogSeverityLevel);
/**
 * Uses the limit of the log cutting module, so the check and the cutting stay in step when the
 * limit changes.
 */
const logText = text(longestLogText);
/**
 * Written out by hand because `message` builds a tuple of fixed length, and a log call may end in
 * a varying number of extra values. Level and text are checked; `[level, 'text', {}, 3]` passes
 * with its last two values unread.
 */
const logCall: Checked<[level: LogSeverityLevel, message: string, ...data: unknown[]]> = v.tupleWithRest(
  [level, logText],
  v.unknown(),
);

/**
 * Registered as a list of at most 1000, and one entry that fails refuses the whole list.
 */
const diagnosticHandler = record({ name, url: address, type: v.optional(name), protocol: v.optional(name) });

/** An endpoint that the diagnostic tool checks. */
export type DiagnosticHandler = v.InferInput<typeof diagnosticHandler>;

/**
 * The schema does not hold `destinationType` to the two words: another name passes too, so the
 * handler must deal with it. `url` is optional whatever the destination, and header values go
 * through the same check as the address.
 */
const exportLogsPayload = record({
  /** "local" or "remote". */
  destinationType: name,
  url: v.optional(address),
  additionalHeaders: v.optional(v.record(name, address)),
});

export type ExportLogsPayload = v.InferInput<typeof exportLogsPayload>;

export interface ExportLogsResult {
  /** The names of the log files that are missing from the archive, or cut short. */
  unreadableFiles: string[];
}

/** The shell's figures of the meeting's processes, by label. The meeting window's also tell of the whole system. */
export type MeetingProcessMetrics = Record<
  string,
  { pid: number; type: string; cpuPercent: number; workingSetKb: number } & Partial<{
    /**
     * `Partial` makes these three optional one by one, so test each before use.
     */
    cpuLoadTotal: number;
    memoryTotal: number;
    cpuModel: string;
  }>
>;

/**
 * The logger options are rebuilt from the entries of the configuration schema, so an option added
 * there is accepted here without a change. The same channel also pushes the options to pages, with
 * the flag as second value in both directions.
 */
export const loggingChannels = {
  [NotificationConstants.loggerSetOptions]: {
    ...message(record(loggerOptionsSchema.entries), v.boolean()),
    ...push<[options: LoggerOptions, detailed: boolean]>(),
  },
  [NotificationConstants.loggerSendMessage]: message(level, logText),
  [NotificationConstants.loggerServiceLog]: { message: logCall },
  [LoggerQueries.Export]: request(exportLogsPayload).replies<ExportLogsResult>(),

  [EnablePerformanceMetrics.FeatureEnabled]: message(),
  [meetingClientProcessMetrics]: push<[metrics: MeetingProcessMetrics]>(),
  [NotificationConstants.appInsightsTelemetryInitializedGet]: message(),
  [NotificationConstants.appInsightsTelemetryInitializedResponse]: push<[configuration: PerformanceMetricsConfig]>(),
  [NotificationConstants.appInsightsTelemetryContactContext]: message(name, name),
  [NotificationConstants.appInsightsTelemetryEnableInfoTracing]: message(),
  [NotificationConstants.openTelemetryInitializedContextGet]: message(),
  [NotificationConstants.openTelemetryInitializedContextResponse]: push<[context: TelemetryContext]>(),
  [NotificationConstants.openTelemetrySendUserDetails]: message(
    record({ userId: name, userEmail: name, userName: name }),
  ),

  [registerDiagnosticHandler]: message(v.pipe(v.array(diagnosticHandler), v.maxLength(1000))),
  [clearDiagnosticHandlers]: message(),
};
