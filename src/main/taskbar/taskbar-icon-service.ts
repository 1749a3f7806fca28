/*
 * Decides when the application's icon asks for attention, and leaves the drawing to subclasses.
 * Messages that reach an unfocused window are counted and new ringing calls are remembered; while
 * either remains, a stop without reset does nothing. Focusing the window or a reset notification
 * forgets both. The badge follows the total of missed events independently of this.
 */
import { filter, pairwise, Subscription, switchMap } from 'rxjs';
import { appResetNotifications } from '#shared/channels/missed-events';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import { callIdOf, type RingingCall } from '#shared/channels/ringing-calls';
import type { CallId } from '#shared/channels/types';
import type { Logger } from '#shared/logging/prefixed-logger';
import type { AppWindow } from '../window/app-window';
import type { MainWindowService } from '../window/main-window-service';
import type { MissedEventsService } from './missed-events-service';

/** Shows the missed events on the application's icon, and draws the eye to it while a call rings or a message waits. */
export abstract class TaskbarIconService<Window extends AppWindow = AppWindow> {
  /**
   * Once unsubscribed it ends at once whatever is added, so an instance can't be initialized again
   * after `dispose`.
   */
  protected readonly subscriptions = new Subscription();
  private messageEventsCount = 0;
  /** Those that ring, but for those that the user has seen. */
  private readonly incomingCallsSet = new Set<CallId | undefined>();

  constructor(
    private readonly missedEventsService: MissedEventsService,
    protected readonly mainWindowService: MainWindowService<Window>,
    protected readonly logger: Logger,
  ) {}

  protected abstract startIconAttention(): void;
  /** @param reset Forget the calls and messages that would keep the attention on. */
  abstract stopIconAttention(reset: boolean): void;
  protected abstract setIconBadge(count: number): void;

  /**
   * Connects the streams to the abstract methods, so a subclass must be ready to draw before this
   * is called.
   */
  initialize(): void {
    const { mainWindowService, missedEventsService, subscriptions } = this;
    subscriptions.add(mainWindowService.switchFromWindow((window) => window.focus$).subscribe(() => this.reset()));
    subscriptions.add(missedEventsService.totalCount$.subscribe((count) => this.setIconBadge(count)));
    // The focus is checked when the main window is delivered, not when the notification arrives,
    // and a focused window neither counts nor draws attention.
    subscriptions.add(
      mainWindowService.notification$
        .pipe(
          ofBusType(NotificationConstants.chatMessage, NotificationConstants.authenticationOnStateChange),
          // A session that has ended in the background takes no more calls, so the user has to know.
          filter(
            ({ type, payload }) => type === NotificationConstants.chatMessage || payload === 'Authentication Failed',
          ),
          switchMap(() => mainWindowService.mainWindow$),
          filter((window) => !window.isFocused()),
        )
        .subscribe(() => {
          this.messageEventsCount++;
          this.startIconAttention();
        }),
    );
    // The host can reset without any focus change, which has the same effect as the user looking
    // at the window.
    subscriptions.add(
      mainWindowService.notification$.pipe(ofBusType(appResetNotifications)).subscribe(() => this.reset()),
    );
    // `pairwise` emits from the second list on, so the first one only serves for comparison.
    subscriptions.add(
      mainWindowService.ringingCalls$.pipe(pairwise()).subscribe(([before, now]) => this.followCalls(before, now)),
    );
  }

  dispose(): void {
    this.subscriptions.unsubscribe();
  }

  /**
   * A window that can't be reached or a failing `start` ends in the log, not as an unhandled
   * rejection.
   */
  protected startAttention(start: (window: Window) => void): void {
    this.mainWindowService
      .withMainWindow(start)
      .catch((error) => this.logger.error('Safe startAttention fails: ', error));
  }

  /**
   * With `reset` the counters are emptied first, so `stop` runs in any case. Without it, one
   * waiting message is enough to keep the attention on after the last call has ended.
   */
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

  /**
   * A longer list means a new call, taken to be the last one: from [a] to [a, b] adds b. Otherwise
   * the calls that no longer ring are dropped, and the attention stops if nothing else holds it.
   */
  private followCalls(before: RingingCall[], now: RingingCall[]): void {
    const ringing = now.map(callIdOf);
    if (now.length > before.length) {
      // Only the newcomer is added. If a was forgotten on focus and b then rings, the end of b
      // stops the attention although a still rings.
      this.incomingCallsSet.add(ringing.at(-1));
      this.startIconAttention();
      return;
    }
    // Deleting the current element while iterating a Set skips none of the others.
    for (const id of this.incomingCallsSet) if (!ringing.includes(id)) this.incomingCallsSet.delete(id);
    this.stopIconAttention(false);
  }
}
