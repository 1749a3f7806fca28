import { enableProdMode } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { pressHeldKeysOnce } from '#kit/held-enter';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { CoreLoggerLabels } from '#shared/logging/log-entry';
import { LoggerService } from '#shared/logging/logger-service';
import { BridgeChannelAdapter } from '../common/bridge/bridge-channel-adapter';
import { DesktopAppInformationService } from '../common/information/desktop-app-information-service';
import { provideLogging } from '../common/logging/provide-logging';
import { AnnotationAppComponent } from './annotation-app';

async function start(): Promise<void> {
  enableProdMode();
  console.info('Production mode enabled');
  const { injector } = await bootstrapApplication(AnnotationAppComponent, {
    providers: [provideLogging(CoreLoggerLabels.AnnotationProcess)],
  });
  const logger = injector.get(LoggerService);
  injector
    .get(BridgeChannelAdapter)
    .on(NotificationConstants.loggerSetOptions, (_event, options, detailed) => logger.setLogOptions(options, detailed));
  logger.info('Process launched', { PID: injector.get(DesktopAppInformationService).processId });
}

pressHeldKeysOnce();
start().catch((error) => console.error('Unhandled exception', error));
