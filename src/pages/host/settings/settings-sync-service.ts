import { Injectable, inject } from '@angular/core';
import { distinctUntilChanged, map, type Observable, startWith } from 'rxjs';
import { runInBackgroundChange, runOnStartupChange } from '#shared/channels/names';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { LoggerService } from '#shared/logging/logger-service';
import { filterDefined } from '#shared/streams/filter-defined';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { CoreGateway } from '../gateways/core-gateway';

/** Tells the main process the settings that it acts on. */
@Injectable({ providedIn: 'root' })
export class SettingsSyncService {
  private readonly core = inject(CoreGateway);
  private readonly configuration = inject(ConfigurationGateway);
  private readonly bridge = inject(BridgeChannelAdapter);
  private readonly logger = inject(LoggerService);

  initialize(): void {
    this.valuesOf('runInBackground')
      .pipe(startWith(true), distinctUntilChanged())
      .subscribe((enabled) => this.bridge.send(runInBackgroundChange, enabled));

    this.valuesOf('runOnStartup').subscribe((enabled) => this.bridge.send(runOnStartupChange, enabled));

    this.valuesOf('detailedLogging').subscribe((detailed) => {
      const { loggerOptions } = this.configuration;
      this.logger.info('Request to change logger level was sent', { detailed });
      this.bridge.send(NotificationConstants.loggerSetOptions, loggerOptions, detailed);
      this.logger.setLogOptions(loggerOptions, detailed);
    });
  }

  private valuesOf(setting: 'runInBackground' | 'runOnStartup' | 'detailedLogging'): Observable<boolean> {
    return this.core.applicationSettings$.pipe(
      map((settings) => settings?.[setting]),
      filterDefined(),
      distinctUntilChanged(),
    );
  }
}
