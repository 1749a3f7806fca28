import { ErrorHandler, InjectionToken, inject, type Provider } from '@angular/core';
import { IpcLogProcessor } from '#shared/logging/ipc-log-processor';
import type { LogProcessor } from '#shared/logging/log-processor';
import { LoggerService } from '#shared/logging/logger-service';
import { BridgeChannelAdapter } from '../bridge/bridge-channel-adapter';
import { GlobalErrorHandler } from './global-error-handler';

const LoggerLabelToken = new InjectionToken<string>('LoggerLabelToken');

/** Where entries go beside the console. A window with further destinations binds its own list. */
export const LogProcessorsToken = new InjectionToken<LogProcessor[]>('log-processors', {
  factory: () => [new IpcLogProcessor(inject(BridgeChannelAdapter))],
});

/** A window's `LoggerService` and its error handler. */
export function provideLogging(label: string): Provider[] {
  return [
    { provide: LoggerLabelToken, useValue: label },
    {
      provide: LoggerService,
      useFactory: () => new LoggerService(inject(LoggerLabelToken), inject(LogProcessorsToken)),
    },
    { provide: ErrorHandler, useClass: GlobalErrorHandler },
  ];
}
