/*
 * Keeps the voicemails current and derives the unread count from them, for the bus and for the
 * badge of the navigation tab. Events from the hub take two ways: both kinds change the list,
 * while a newly arrived voicemail is also announced by popup and sound. Opening one from a
 * notification leads back in through the bus and navigates to it. Nothing of this but the
 * construction of the list happens before start is called.
 */
import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';
import { voicemailUnreadChanged } from '#shared/channels/missed-events';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { Sent, Voicemail } from '#shared/service-api/records';
import { scopes } from '#shared/service-api/scopes';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { PluginBus } from '../bus/plugin-bus';
import { publishCount } from '../bus/publish-count';
import { NotificationsHubApi } from '../notifications-hub/notifications-hub-api';
import { pluginPaths } from '../registry/paths';
import { CORE_API } from '../registry/plugin-context';
import { itemsOf, upsert } from '../service/lists';
import { LiveData } from '../service/live-data';
import { named, withSender } from '../service/names';
import { ServiceClient } from '../service/service-client';

@Injectable({ providedIn: 'root' })
export class VoicemailsPluginApi {
  private readonly coreApi = inject(CORE_API);
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly bus = inject(PluginBus);
  private readonly hub = inject(NotificationsHubApi);
  private readonly service = inject(ServiceClient);

  readonly voicemails = new LiveData<Voicemail[]>({
    name: 'the voicemails',
    empty: [],
    load: itemsOf(this.service.request('voicemails'), withSender),
    changes$: this.hub.getNotifier(['voicemail', 'voicemail-read']).notifications$.pipe(
      map(({ voicemail }) => (all) => {
        // The entry already listed under this id is looked up for its sender, which withSender
        // gets beside the new record. For a voicemail not yet in the list that is undefined.
        const known = all.find(({ id }) => id === voicemail.id);
        return upsert(withSender(voicemail, known?.from), 'id')(all);
      }),
    ),
  });

  /**
   * Counted from the list and not from the events, so a reload corrects it too: three voicemails
   * of which one is read give 2.
   */
  readonly unreadCount$ = this.voicemails.value$.pipe(map((all) => all.filter(({ isRead }) => !isRead).length));

  start(): void {
    this.authentication.registerT1Scopes([scopes.voice]);
    this.voicemails.follow();
    publishCount(this.bus, voicemailUnreadChanged, this.unreadCount$);
    // Without 'voicemail-read', or marking one as read would announce it again. Voicemails that
    // come with the loaded list are not announced either.
    this.hub.getNotifier(['voicemail']).notifications$.subscribe(({ voicemail }) => this.announce(voicemail));
    this.bus.notification$.pipe(ofBusType(NotificationConstants.voicemailOpen)).subscribe(({ payload }) => {
      void this.coreApi.locationService.navigateToPluginUrl(pluginPaths.voicemails, payload.voicemailId);
    });
    // The badge takes the same count that goes to the bus, wrapped in an object with a value.
    this.coreApi.mainNavigationService.addDefaultTab(
      {
        iconSource: 'voicemail',
        tooltipTextLocalizationKey: 'PLUGINS.VOICEMAILS.TITLE',
        navigationRoute: pluginPaths.voicemails,
        badge$: this.unreadCount$.pipe(map((value) => ({ value }))),
      },
      30,
    );
  }

  /**
   * Takes the record as the event sent it, so the name and number to show are worked out here by
   * named and not read from the list.
   */
  private announce({ id, from, durationSeconds, transcript }: Sent<Voicemail>): void {
    const { displayName, phoneNumber } = named(from);
    this.bus.notify(NotificationConstants.voicemailPopupNotification, {
      voicemailId: id,
      displayName,
      phoneNumber,
      durationSeconds,
      transcript,
    });
    // The sound is a notification of its own, apart from the popup and without a payload.
    this.bus.notify(NotificationConstants.voicemailSoundNotification);
  }
}
