/*
 * Watches three application settings and forwards their changes to the main process. Each setting
 * has its own subscription, built on valuesOf, which skips missing values and repetitions. They
 * differ in how they begin: one assumes a value, one may hold back after a reload, and one also
 * adjusts the page's own logger.
 */
import { Injectable, inject } from '@angular/core';
import { distinctUntilChanged, map, type Observable, skipWhile, startWith } from 'rxjs';
import { runInBackgroundChange, runOnStartupChange } from '#shared/channels/names';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { LoggerService } from '#shared/logging/logger-service';
import { filterDefined } from '#shared/streams/filter-defined';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';
import { WindowArgsService } from '../../common/window-args/window-args-service';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { CoreGateway } from '../gateways/core-gateway';

/** Tells the main process the settings that it acts on. */
@Injectable({ providedIn: 'root' })
export class SettingsSyncService {
  private readonly core = inject(CoreGateway);
  private readonly configuration = inject(ConfigurationGateway);
  private readonly bridge = inject(BridgeChannelAdapter);
  private readonly windowArgs = inject(WindowArgsService);
  private readonly logger = inject(LoggerService);

  initialize(): void {
    // The main process hears true before the settings are there. The second distinctUntilChanged
    // compares with that assumed value, so a first real true is not sent again.
    this.valuesOf('runInBackground')
      .pipe(startWith(true), distinctUntilChanged())
      .subscribe((enabled) => this.bridge.send(runInBackgroundChange, enabled));

    // A reloaded page knows only what held earlier, and the user may have changed it in the system since.
    this.valuesOf('runOnStartup')
      .pipe(skipWhile((enabled) => this.windowArgs.isReloaded && enabled === this.windowArgs.getRunOnStartup()))
      .subscribe((enabled) => {
        // Remembered for the comparison after a reload. If true was kept, a reloaded page skips
        // true until a false arrives; from then on each change is sent.
        this.windowArgs.keepRunOnStartup(enabled);
        this.bridge.send(runOnStartupChange, enabled);
      });

    this.valuesOf('detailedLogging').subscribe((detailed) => {
      const { loggerOptions } = this.configuration;
      this.logger.info('Request to change logger level was sent', { detailed });
      // The main process and the page's logger get the same options, read afresh at each change.
      this.bridge.send(NotificationConstants.loggerSetOptions, loggerOptions, detailed);
      this.logger.setLogOptions(loggerOptions, detailed);
    });
  }

  /**
   * The settings arrive as a whole, so a change to one would repeat the others without the
   * distinctUntilChanged.
   */
  private valuesOf(setting: 'runInBackground' | 'runOnStartup' | 'detailedLogging'): Observable<boolean> {
    return this.core.applicationSettings$.pipe(
      map((settings) => settings?.[setting]),
      filterDefined(),
      distinctUntilChanged(),
    );
  }
}
