import { Injectable, inject, signal } from '@angular/core';
import { ofBusType } from '#shared/channels/of-bus-type';
import * as update from '#shared/channels/update';
import { NotificationsApi } from '../notifications/notifications-api';
import { CORE_API } from '../registry/plugin-context';
import { nextUpdateState, type UpdateState } from './update-state';

/** Drives the main process's updater. A download goes on while the user is on another screen. */
@Injectable({ providedIn: 'root' })
export class UpdatesApi {
  private readonly coreApi = inject(CORE_API);
  private readonly bus = inject(NotificationsApi);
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
    this.bus.notify(update.INSTALL);
  }
}
