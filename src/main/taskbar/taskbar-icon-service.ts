import { Subscription } from 'rxjs';
import { appResetNotifications } from '#shared/channels/missed-events';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { AppNotification, BusPayload } from '#shared/channels/types';
import type { Logger } from '#shared/logging/prefixed-logger';
import type { AppWindow } from '../window/app-window';
import type { MainWindowService } from '../window/main-window-service';
import type { MissedEventsService } from './missed-events-service';

const { chatMessage, incomingCallReceived, incomingCallNotificationAnswered, incomingCallEnded } =
  NotificationConstants;

const notificationTypes = [
  chatMessage,
  incomingCallReceived,
  incomingCallNotificationAnswered,
  incomingCallEnded,
  appResetNotifications,
] as const;

/** Shows the missed events on the application's icon, and draws the eye to it while a call rings or a message waits. */
export abstract class TaskbarIconService<Window extends AppWindow = AppWindow> {
  protected readonly subscriptions = new Subscription();
  private messageEventsCount = 0;
  private readonly incomingCallsSet = new Set<BusPayload<typeof incomingCallEnded>>();

  constructor(
    private readonly missedEventsService: MissedEventsService,
    protected readonly mainWindowService: MainWindowService<Window>,
    protected readonly logger: Logger,
  ) {}

  protected abstract startIconAttention(): void;
  /** @param reset Forget the calls and messages that would keep the attention on. */
  abstract stopIconAttention(reset: boolean): void;
  protected abstract setIconBadge(count: number): void;

  initialize(): void {
    const { mainWindowService, missedEventsService, subscriptions } = this;
    subscriptions.add(mainWindowService.switchFromWindow((window) => window.focus$).subscribe(() => this.reset()));
    subscriptions.add(missedEventsService.totalCount$.subscribe((count) => this.setIconBadge(count)));
    subscriptions.add(
      mainWindowService.notification$.pipe(ofBusType(...notificationTypes)).subscribe((record) => this.handle(record)),
    );
  }

  dispose(): void {
    this.subscriptions.unsubscribe();
  }

  protected startAttention(start: (window: Window) => void): void {
    this.mainWindowService
      .withMainWindow(start)
      .catch((error) => this.logger.error('Safe startAttention fails: ', error));
  }

  protected stopAttention(stop: (window: Window) => void, reset: boolean): void {
    if (reset) {
      this.messageEventsCount = 0;
      this.incomingCallsSet.clear();
    }
    if (this.messageEventsCount > 0 || this.incomingCallsSet.size > 0) return;
    this.mainWindowService.withMainWindow(stop).catch((error) => this.logger.error('Safe stopAttention fails', error));
  }

  private reset(): void {
    this.stopIconAttention(true);
  }

  private handle(record: AppNotification<(typeof notificationTypes)[number]>): void {
    switch (record.type) {
      case chatMessage:
        this.messageEventsCount++;
        this.startIconAttention();
        break;
      case incomingCallReceived:
        this.incomingCallsSet.add(record.payload.call.callID);
        this.startIconAttention();
        break;
      case incomingCallNotificationAnswered:
      case incomingCallEnded:
        this.incomingCallsSet.delete(record.payload);
        this.stopIconAttention(false);
        break;
      case appResetNotifications:
        this.reset();
    }
  }
}
