/*
 * Sets up an OpenTelemetry pipeline that sends log records over HTTP in batches. The constructor
 * builds a provider whose resource describes the process and its session, `emit` queues records
 * with it, and `dispose` flushes and ends it. The diagnostic logger and the logger provider are
 * registered globally, so creating or disposing an instance affects the whole process.
 */
import { DiagConsoleLogger, DiagLogLevel, diag } from '@opentelemetry/api';
import { type Logger, type LogRecord, logs } from '@opentelemetry/api-logs';
import { OTLPLogExporter } from '@opentelemetry/exporter-logs-otlp-http';
import { resourceFromAttributes } from '@opentelemetry/resources';
import { BatchLogRecordProcessor, LoggerProvider } from '@opentelemetry/sdk-logs';
import type { TelemetryContext } from './telemetry-context';

export interface OpenTelemetrySettings {
  serviceName: string;
  context: TelemetryContext;
  splunk: { url: string; token: string };
  /** Writes the SDK's own messages to the console. They never reach a logger, so no failure to send is sent. */
  showsDiagnostics: boolean;
}

class SplunkLogExporter extends OTLPLogExporter {
  constructor(url: string, token: string) {
    // The token is the whole header value; no scheme is put before it.
    super({ url, headers: { Authorization: token }, concurrencyLimit: 10, keepAlive: true });
  }
}

/** The OpenTelemetry SDK, set up for the log collector. Import it on demand only. */
export class OpenTelemetryLogger {
  private readonly provider: LoggerProvider;
  private readonly logger: Logger;

  constructor({ serviceName, context, splunk, showsDiagnostics }: OpenTelemetrySettings) {
    // Comes first so that messages from the setup below are shown too. Without a logger, `diag`
    // calls do nothing.
    if (showsDiagnostics) diag.setLogger(new DiagConsoleLogger(), DiagLogLevel.ALL);
    this.provider = new LoggerProvider({
      resource: resourceFromAttributes({
        'service.name': serviceName,
        'service.version': context.applicationVersion,
        'device.id': context.deviceId,
        'device.model.name': context.deviceModel,
        'device.type': context.deviceType,
        'session.id': context.sessionId,
      }),
      processors: [new BatchLogRecordProcessor({ exporter: new SplunkLogExporter(splunk.url, splunk.token) })],
    });
    diag.info('OpenTelemetryLogProcessor initialized');
    logs.setGlobalLoggerProvider(this.provider);
    this.logger = this.provider.getLogger('default');
  }

  emit(record: LogRecord): void {
    this.logger.emit(record);
  }

  async dispose(): Promise<void> {
    diag.info('OpenTelemetryLogProcessor disposing');
    // Shutdown exports what the batch processor still holds. A failure becomes a diagnostic
    // warning, so `dispose` still resolves and the globals are still cleared; `diag` must stay
    // enabled until then.
    await this.provider.shutdown().catch((error) => diag.warn('Error during loggerProvider shutdown:', error));
    diag.disable();
    logs.disable();
  }
}
