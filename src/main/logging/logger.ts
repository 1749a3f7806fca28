import { userInfo } from 'node:os';
import { ReplaySubject, startWith } from 'rxjs';
import { assertIsDefined } from '#shared/assertions/assert';
import { LoggerQueries } from '#shared/channels/names';
import { NotificationConstants } from '#shared/channels/notification-constants';
import type { CoreConfiguration, LoggerOptions } from '#shared/configuration/entries';
import { ConsoleLogProcessor } from '#shared/logging/console-log-processor';
import { CoreLoggerLabels } from '#shared/logging/log-entry';
import { LoggerService } from '#shared/logging/logger-service';
import { withoutSecrets } from '#shared/telemetry/without-secrets';
import { app } from '#shell';
import { ConfigurationService } from '../deployment/configuration-service';
import { getDeviceId } from '../device/device-id';
import { exportLogs } from '../log-export/export-logs';
import { channels } from '../messaging/channels';
import type { Metric, TelemetryEvent } from '../telemetry/app-insights-telemetry-client';
import { Telemetry } from '../telemetry/telemetry';
import { FileLogProcessor } from './file-log-processor';

type LogOptionsUpdate = [loggerOptions: LoggerOptions, detailed: boolean];

function osUser(): string | undefined {
  try {
    return userInfo().username;
  } catch {
    // The user id has no account, as in many containers.
    return undefined;
  }
}

export class MainProcessLoggerService extends LoggerService {
  private readonly loggerOptionsSubject = new ReplaySubject<LogOptionsUpdate>(1);
  private readonly files: FileLogProcessor;
  private telemetry?: Telemetry;

  /** The latest options, then each later ones: for the windows that follow the host window's setting. */
  readonly logOptionsUpdate$ = this.loggerOptionsSubject.asObservable();

  constructor() {
    const files = new FileLogProcessor();
    super(CoreLoggerLabels.MainProcess, [files]);
    this.files = files;
  }

  /** Leaves the terminal to the few lines that are meant for whoever started the application. */
  muteConsole(): void {
    this.logProcessors = this.logProcessors.filter((processor) => !(processor instanceof ConsoleLogProcessor));
  }

  /** Opens the daily file. Call it once the logs folder is set and the deployment is loaded. */
  open(): void {
    const { core } = new ConfigurationService();
    const { loggerOptions, exportLogsRemoteUrl } = core;
    this.addTelemetry(core);
    channels
      .stream(NotificationConstants.loggerSetOptions)
      .pipe(startWith<LogOptionsUpdate>([loggerOptions, loggerOptions.detailed]))
      .subscribe(([options, detailed]) => {
        this.setLogOptions(options, detailed);
        this.loggerOptionsSubject.next([options, detailed]);
      });

    this.files.initialize(app.folder('logs'), loggerOptions.logKeepingTime);
    // A page has sanitised and filtered its own entries.
    channels.on(NotificationConstants.loggerSendMessage, (_event, level, text) => this.files.write(level, text));
    channels.malformed$.subscribe((report) => this.warn('Ignored a malformed message', report));
    channels.handle(LoggerQueries.Export, (_event, payload) =>
      exportLogs({
        payload,
        exportLogsRemoteUrl,
        logFilesDir: app.folder('logs'),
        downloadsDir: app.folder('downloads'),
        logSystem: (message, ...data) => this.files.system(message, ...data),
      }),
    );
  }

  initialize(mainWindowService: { notify(type: typeof NotificationConstants.loggerRotated): void }): void {
    this.files.setRotationHandler(() => {
      this.logApplicationInformation('Rotation');
      mainWindowService.notify(NotificationConstants.loggerRotated);
    });

    const { succeed, generated, errorMessage } = getDeviceId();
    if (!succeed) {
      this.error('Failed to get device id during logger initialization', { isGenerated: generated, errorMessage });
    }

    channels.on(NotificationConstants.loggerServiceLog, (_event, level, message, ...data) =>
      this.log(level, message, withoutSecrets(data)),
    );
    this.logApplicationInformation('Start');
  }

  logApplicationInformation(label: string): void {
    this.system(`[Application Information] ${label}`, {
      appPath: app.folder('application'),
      version: app.version,
      locale: app.locale,
      osUser: osUser(),
    });
  }

  /** Until now, what is meant for telemetry has been kept. */
  startTelemetry(): void {
    void this.telemetry?.start();
  }

  trackMetric(metric: Metric): void {
    this.telemetry?.appInsights.trackMetric(metric);
  }

  trackEvent(event: TelemetryEvent): void {
    this.telemetry?.appInsights.trackEvent(event);
  }

  getSessionId(): string {
    assertIsDefined(this.telemetry, 'Expected the logger to be open');
    return this.telemetry.appInsights.getSessionId();
  }

  /** Resolves once every processor has finished. Nothing is logged afterwards, not even to the console. */
  async dispose(): Promise<void> {
    this.logProcessors = [];
    await this.telemetry?.dispose();
    await this.files.dispose();
  }

  private addTelemetry(coreConfig: CoreConfiguration): void {
    const consoles = this.logProcessors.filter((processor) => processor instanceof ConsoleLogProcessor);
    this.telemetry = new Telemetry({
      coreConfig,
      // It may run a system tool and block: better now than when the first window asks.
      deviceId: getDeviceId().value ?? '',
      showsDiagnostics: consoles.length > 0,
      onLoadFailure: (error) => this.files.system('Telemetry could not be loaded', error),
    });
    this.telemetry.initialize();
    const { appInsightsLogProcessor, openTelemetryLogProcessor } = this.telemetry;
    this.logProcessors = [...consoles, appInsightsLogProcessor, this.files, openTelemetryLogProcessor];
  }
}

/** The main process's logger. Until `open` it writes to the console alone. */
export const logger = new MainProcessLoggerService();
