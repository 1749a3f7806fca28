import { Injectable, inject } from '@angular/core';
import {
  languageChange,
  NotificationWindowMessageTypes,
  notificationWindowAction,
  notificationWindowEvent,
} from '#shared/channels/names';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { LoggerService } from '#shared/logging/logger-service';
import { BridgeChannelAdapter } from '../common/bridge/bridge-channel-adapter';
import { NotificationsWindowApi } from './cards/notifications-window-api';
import { PopupTexts } from './translations/popup-texts';

/** Joins the cards to the main process. */
@Injectable({ providedIn: 'root' })
export class CommunicationService {
  private readonly bridge = inject(BridgeChannelAdapter);
  private readonly pluginApi = inject(NotificationsWindowApi);
  private readonly texts = inject(PopupTexts);
  private readonly logger = inject(LoggerService);
  private initialized = false;

  initialize(): void {
    if (this.initialized) return;
    const { bridge, pluginApi, logger } = this;
    bridge.on(notificationWindowAction, (_event, message) => pluginApi.serviceAction(message));
    bridge.on(NotificationConstants.loggerSetOptions, (_event, options, detailed) =>
      logger.setLogOptions(options, detailed),
    );
    bridge.on(languageChange, (_event, language) => this.texts.language.set(language));
    pluginApi.windowEvent$.subscribe((event) => {
      if (event.type !== NotificationWindowMessageTypes.LogInfo) {
        logger.info('[CommunicationService] Sending action to main window', event);
      }
      bridge.send(notificationWindowEvent, event);
    });
    this.initialized = true;
  }
}
