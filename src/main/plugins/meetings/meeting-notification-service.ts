/*
 * Passes records from the main process to the host window through the main window service. Until
 * the first ipcInitialized after initialize() arrives, notify collects them in an array. That
 * event sends them in the order they came, and from then on notify publishes directly.
 */
import { take } from 'rxjs';
import { withoutQuery } from '#shared/addresses/without-query';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { BusPayload, BusType } from '#shared/channels/types';
import { createPrefixedLogger, type Logger } from '#shared/logging/prefixed-logger';
import type { MainWindowService } from '../../window/main-window-service';

type HeldRecord = { type: BusType; payload: { meetingId?: string; loginUrl?: string } };

/** Holds records for the host window until its side of the bus listens, and keeps their order. */
export class MeetingNotificationService {
  private readonly logger: Logger;
  /** Nothing once the host listens. */
  private held?: HeldRecord[] = [];

  constructor(
    private readonly mainWindowService: MainWindowService,
    logger: Logger,
  ) {
    this.logger = createPrefixedLogger('[Meeting notification service] -', logger);
  }

  initialize(): void {
    this.mainWindowService.notification$
      .pipe(ofBusType(NotificationConstants.ipcInitialized), take(1))
      .subscribe(() => {
        this.logger.info('initialized');
        const { held = [] } = this;
        // Cleared before the loop, because undefined is what notify takes as the sign that the
        // host listens. A later ipcInitialized changes nothing here: take(1) has ended the
        // subscription.
        this.held = undefined;
        for (const record of held) this.send(record);
      });
  }

  notify<Type extends BusType>(type: Type, payload: BusPayload<Type> & HeldRecord['payload']): void {
    if (this.held) this.held.push({ type, payload });
    else this.send({ type, payload });
  }

  private send(record: HeldRecord): void {
    const { meetingId, loginUrl } = record.payload;
    // The log gets the id and the address without its query, while the published record keeps its
    // full payload.
    this.logger.info('send event', {
      type: record.type,
      payload: { meetingId, loginUrl: loginUrl && withoutQuery(loginUrl) },
    });
    this.mainWindowService.publish(record);
  }
}
