/*
 * Takes the application from ready to running: the launch is logged, the services are built and
 * handed to the platform, the startup window is awaited, and only then is the start confirmed to
 * the updater. A failure on the way rejects the exported function, so the start stays unconfirmed.
 * Command lines of second instances are held until the startup window has come.
 */
import { MetricNames } from '#shared/logging/metric-names';
import type { ApplicationStartupOptions } from '#shared/startup/startup-options';
import { app, updater } from '#shell';
import { ConfigurationService } from '../deployment/configuration-service';
import { getDeployment } from '../deployment/deployment';
import { DiagnosticConfigurationService } from '../diagnostics/diagnostic-configuration-service';
import { DisplayService } from '../display/display-service';
import { logger } from '../logging/logger';
import { InternetConnectionStateService } from '../network/internet-connection-state-service';
import { getPlatform } from '../platform/get-platform';
import type { Platform } from '../platform/platform';
import { FileStorageService } from '../storage/file-storage-service';
import { listenEvent } from '../subscriptions/shell-events';
import { getStartupOptions } from './startup-options';

export async function onAppReady(options: ApplicationStartupOptions): Promise<void> {
  logStartupInfo(options);
  await startPlatform(options);
  updater.confirmStart();
  console.log(`${app.name} is running. Its log is in ${app.folder('logs')}`);
  // The uptime is in seconds, the metric in milliseconds: 2.5 becomes 2500.
  logger.trackMetric({ name: MetricNames.shellAppReady, value: process.uptime() * 1000 });
}

async function startPlatform(options: ApplicationStartupOptions): Promise<void> {
  const configurationService = new ConfigurationService(options.notificationTimeout);
  const { apiUrl, productInformation } = configurationService.core;
  const platform = await getPlatform(app.platform, productInformation.productName, options, {
    configurationService,
    displayService: new DisplayService(),
    fileStorageService: new FileStorageService(options, logger),
    diagnosticConfigurationService: new DiagnosticConfigurationService(),
    internetConnectionStateService: new InternetConnectionStateService(logger, apiUrl),
  });
  // Not awaited yet, because the listener below has to be attached before control returns to the
  // event loop.
  const started = platform.initialize().then(() => platform.startupWindow());
  // In one turn with the protocol service: those who started the application meanwhile are announced only once.
  listenEvent(app, 'second-instance', (_event, commandLine) => {
    // Any earlier, the window would still be put back into the background.
    void started.then(() => onSecondInstance(commandLine, platform));
  });
  await started;
}

function onSecondInstance(commandLine: string[], platform: Platform): void {
  try {
    // A command line that asks for a further instance leaves the window of this one alone.
    if (!getStartupOptions(commandLine).multipleInstance) platform.showActiveWindow();
  } catch (error) {
    // A malformed switch must not disturb the running instance. The errors of getStartupOptions
    // name the switch but not its value, so no access code reaches the log through them.
    logger.warn('The command line of a second instance was ignored', error);
  }
}

function logStartupInfo({ notificationTimeout, updateChannel, relaunchStamp }: ApplicationStartupOptions): void {
  logger.info('Process launched', { PID: process.pid });
  const { warning } = getDeployment();
  if (warning) logger.warn(warning);
  for (const report of updater.passedOver) logger.error(report);
  if (notificationTimeout) {
    logger.info('Running application with custom notification timeout value', notificationTimeout);
  }
  if (updateChannel) logger.info('Running application with custom update channel', updateChannel);
  if (relaunchStamp) {
    // For an invalid date toJSON gives null, where toISOString would throw. A stamp of
    // 9999999999999999 is beyond the range of Date and is logged as "not parsed".
    const relaunchDate = new Date(relaunchStamp).toJSON() ?? 'not parsed';
    logger.warn('Application was automatically relaunched after crash', { relaunchDate });
  }
}
