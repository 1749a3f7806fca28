import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, map } from 'rxjs';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { ContactCenterNotice } from '#shared/service-api/records';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { NotificationsApi } from '../notifications/notifications-api';
import { NotificationsHubApi } from '../notifications-hub/notifications-hub-api';
import { pluginPaths } from '../registry/paths';
import { CORE_API } from '../registry/plugin-context';
import { upsert } from '../service/lists';

const busTypes = {
  call: NotificationConstants.ccaIncomingCall,
  'call-updated': NotificationConstants.ccaIncomingCallNotificationUpdated,
  chat: NotificationConstants.ccaIncomingChat,
  'chat-message': NotificationConstants.ccaIncomingChatMessage,
  email: NotificationConstants.ccaIncomingEmail,
} as const;

const keptInteractions = 100;

/** Announces the interactions that the contact center routes to the user. */
@Injectable({ providedIn: 'root' })
export class ContactCenterApi {
  private readonly coreApi = inject(CORE_API);
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly bus = inject(NotificationsApi);
  private readonly hub = inject(NotificationsHubApi);
  private readonly interactions = new BehaviorSubject<ContactCenterNotice[]>([]);

  /** The latest notice of each interaction since the sign-in, newest interaction first. */
  readonly interactions$ = this.interactions.asObservable();

  start(): void {
    const { openCcaCall, openCcaChat, openCcaEmail } = NotificationConstants;
    this.authentication.loggedIn$.subscribe(() => this.interactions.next([]));
    this.hub.getNotifier(['contact-center']).notifications$.subscribe(({ notice }) => this.announce(notice));
    this.bus.notification$.pipe(ofBusType(openCcaCall, openCcaChat, openCcaEmail)).subscribe(({ payload }) => {
      void this.coreApi.locationService.navigateToPluginUrl(pluginPaths.contactCenter, payload.id);
    });
    this.coreApi.mainNavigationService.addDefaultTab(
      {
        iconSource: 'headset',
        tooltipTextLocalizationKey: 'PLUGINS.CONTACT_CENTER.TITLE',
        navigationRoute: pluginPaths.contactCenter,
        isVisible$: this.interactions.pipe(map((all) => all.length > 0)),
      },
      50,
    );
  }

  private announce(notice: ContactCenterNotice): void {
    const { id, kind, from, queue, text } = notice;
    this.interactions.next(upsert(notice, 'id')(this.interactions.value).slice(0, keptInteractions));
    this.bus.notify(busTypes[kind], { id, displayName: from.displayName, phoneNumber: from.phoneNumber, queue, text });
  }
}
