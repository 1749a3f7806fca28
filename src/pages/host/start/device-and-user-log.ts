/*
 * Writes the device details and the signed-in user to the log, once at start and again whenever
 * the logger reports a rotation. The device line is written at once, while the user line follows
 * when the contact lookup answers.
 */
import { inject } from '@angular/core';
import { defaultIfEmpty, map, startWith, switchMap, tap } from 'rxjs';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import { LoggerService } from '#shared/logging/logger-service';
import { DesktopDeviceInformationService } from '../../common/information/desktop-device-information-service';
import { ContactsGateway } from '../gateways/contacts-gateway';
import { CoreGateway } from '../gateways/core-gateway';

/** At start and after each rotation, so that every log file says whose it is. */
export function logDeviceAndUserInformation(): void {
  const logger = inject(LoggerService);
  const device = inject(DesktopDeviceInformationService);
  const contacts = inject(ContactsGateway);

  // A further rotation drops a lookup that is still pending. A lookup that ends without a contact
  // yields undefined, so the user line is written even when nobody is signed in.
  inject(CoreGateway)
    .notification$.pipe(
      ofBusType(NotificationConstants.loggerRotated),
      map(() => 'Rotation'),
      startWith('Start'),
      tap((occasion) => logger.system(`[Device Information] ${occasion}`, device.getDeviceInfo())),
      switchMap(() => contacts.getCurrentContactOnce().pipe(defaultIfEmpty(undefined))),
    )
    .subscribe((contact) => {
      // Only these four fields go into the log, not the whole contact.
      const loggedInUser = contact && {
        id: contact.id,
        jid: contact.jid,
        pbxEnabled: contact.pbxEnabled,
        messagingEnabled: contact.messagingEnabled,
      };
      logger.info('[User Information]', { loggedInUser });
    });
}
