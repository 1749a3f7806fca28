import { Injectable, inject } from '@angular/core';
import { NotificationConstants } from '#shared/channels/notification-constants';
import type { AppNotification } from '#shared/channels/types';
import { withoutFunctions } from '#shared/values/without-functions';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';
import { NotificationService } from './notification-service';

/** Joins the plugins' bus to the main process's. */
@Injectable({ providedIn: 'root' })
export class DesktopNotificationService extends NotificationService {
  private readonly bridge = inject(BridgeChannelAdapter);

  showNotification({ type, payload }: AppNotification): void {
    this.bridge.send(NotificationConstants.appNotification, {
      type,
      payload: type === 'toast' ? withoutFunctions(payload) : payload,
    });
  }

  protected customInitialization(): void {
    // A system record from the main process thus returns to it once. It relies on that echo to raise the window.
    this.bridge.on(NotificationConstants.appNotification, (_event, { type, payload }) =>
      this.core.publish({ type, payload }),
    );
    this.systemNotification$.subscribe((record) => this.showNotification(record));
    this.core.notify(NotificationConstants.ipcInitialized);
  }
}
