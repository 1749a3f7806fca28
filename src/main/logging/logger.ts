import { userInfo } from 'node:os';
import { ReplaySubject, startWith } from 'rxjs';
import { NotificationConstants } from '#shared/channels/notification-constants';
import type { LoggerOptions } from '#shared/configuration/entries';
import { CoreLoggerLabels } from '#shared/logging/log-entry';
import { LoggerService } from '#shared/logging/logger-service';
import { app } from '#shell';
import { ConfigurationService } from '../deployment/configuration-service';
import { getDeviceId } from '../device/device-id';
import { channels } from '../messaging/channels';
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
  private readonly startTime = Date.now();
  private readonly files: FileLogProcessor;

  /** The latest options, then each later ones: for the windows that follow the host window's setting. */
  readonly logOptionsUpdate$ = this.loggerOptionsSubject.asObservable();

  constructor() {
    const files = new FileLogProcessor();
    super(CoreLoggerLabels.MainProcess, [files]);
    this.files = files;
  }

  /** Leaves the terminal to the few lines that are meant for whoever started the application. */
  muteConsole(): void {
    this.logProcessors = [this.files];
  }

  /** Opens the daily file. Call it once the logs folder is set and the deployment is loaded. */
  open(): void {
    const { loggerOptions } = new ConfigurationService().core;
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

    // It may run a system tool and block: better now than when the first window asks.
    getDeviceId();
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
      this.log(level, message, data),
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

  /** Goes nowhere: there is no telemetry processor yet. */
  trackMetric(_metric: { name: string; value: number }): void {}

  /** Goes nowhere: there is no telemetry processor yet. */
  trackEvent(_event: { name: string; properties?: Record<string, string> }): void {}

  getSessionId(): string {
    return `${getDeviceId().value ?? ''}-session-${this.startTime}`;
  }

  /** Resolves once everything has been written. Nothing is logged afterwards, not even to the console. */
  dispose(): Promise<void> {
    this.logProcessors = [];
    return this.files.dispose();
  }
}

/** The main process's logger. Until `open` it writes to the console alone. */
export const logger = new MainProcessLoggerService();
