import { enableProdMode } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { pressHeldKeysOnce } from '#kit/held-enter';
import { CoreLoggerLabels } from '#shared/logging/log-entry';
import { LoggerService } from '#shared/logging/logger-service';
import { DesktopAppInformationService } from '../common/information/desktop-app-information-service';
import { provideLogging } from '../common/logging/provide-logging';
import { CommunicationService } from './communication-service';
import { NotificationsAppComponent } from './notifications-app';

async function start(): Promise<void> {
  enableProdMode();
  console.info('Production mode enabled');
  const { injector } = await bootstrapApplication(NotificationsAppComponent, {
    providers: [provideLogging(CoreLoggerLabels.NotificationProcess)],
  });
  injector.get(CommunicationService).initialize();
  injector.get(LoggerService).info('Process launched', { PID: injector.get(DesktopAppInformationService).processId });
}

pressHeldKeysOnce();
start().catch((error) => console.error('Unhandled exception', error));
