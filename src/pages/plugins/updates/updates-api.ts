import { Injectable, inject, signal } from '@angular/core';
import { filter, take } from 'rxjs';
import { ofBusType } from '#shared/channels/of-bus-type';
import * as update from '#shared/channels/update';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { PluginBus } from '../bus/plugin-bus';
import { CORE_API } from '../registry/plugin-context';
import { FailureReporter } from '../service/failure-reporter';
import { nextUpdateState, type UpdateState } from './update-state';

const versionBeforeUpdateKey = 'versionBeforeUpdate';

/** Drives the main process's updater. A download goes on while the user is on another screen. */
@Injectable({ providedIn: 'root' })
export class UpdatesApi {
  private readonly coreApi = inject(CORE_API);
  private readonly bus = inject(PluginBus);
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly failures = inject(FailureReporter);
  private readonly current = signal<UpdateState>({ step: 'unknown' });

  readonly state = this.current.asReadonly();

  start(): void {
    this.bus.notification$.pipe(ofBusType(...Object.values(update))).subscribe((record) => {
      this.current.update((state) => nextUpdateState(state, record));
      if (record.type === update.CUSTOM_CHANNEL_RESULT)
        this.bus.notify(update.CHECK_REQUEST, { channel: record.payload });
    });
    this.coreApi.appInformation.isNonUpdatable().then(
      (isNonUpdatable) => isNonUpdatable && this.current.set({ step: 'managed' }),
      (error) => this.coreApi.logger.warn('[UpdatesApi] The updater did not say whether it is on', error),
    );
    // Until then the login window covers this one.
    this.authentication.loggedIn$.pipe(filter(Boolean), take(1)).subscribe(() => this.reportFailedInstall());
  }

  /** The check follows once the main process has said which channel the command line chose. */
  check(): void {
    this.bus.notify(update.CUSTOM_CHANNEL_REQUEST);
  }

  download(): void {
    this.bus.notify(update.DOWNLOAD);
  }

  cancel(): void {
    this.bus.notify(update.CANCEL, { initiator: 'user' });
  }

  install(): void {
    this.coreApi.storageService.set(versionBeforeUpdateKey, this.coreApi.appInformation.version);
    this.bus.notify(update.INSTALL);
  }

  /** An install runs when the windows are gone. That it failed shows in the version that has come back. */
  private reportFailedInstall(): void {
    const { storageService, appInformation } = this.coreApi;
    const versionBefore = storageService.get(versionBeforeUpdateKey);
    if (!versionBefore) return;
    storageService.remove(versionBeforeUpdateKey);
    if (versionBefore !== appInformation.version) return;
    this.current.set({ step: 'failed' });
    this.failures.report('PLUGINS.UPDATES.FAILED');
  }
}
