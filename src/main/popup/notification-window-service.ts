/*
 * Runs the popup window that shows notifications, from its creation to its replacement after a
 * crash. Messages from the bus, the logger and the translations go through `send`, which queues
 * them until the page reports that it has started and then delivers them in order. In the other
 * direction, the page's actions set the window's size and visibility or travel on to the main
 * window's bus. Subclasses decide the vertical position and how to show and hide. `initialize`
 * must run first, since `observe` and `notify` drop whatever arrives without a window.
 */
import {
  defer,
  distinctUntilChanged,
  filter,
  map,
  merge,
  type Observable,
  Subject,
  Subscription,
  shareReplay,
  switchMap,
  take,
  tap,
  timer,
} from 'rxjs';
import { assertIsDefined } from '#shared/assertions/assert';
import {
  languageChange,
  NotificationWindowMessageTypes,
  notificationWindowAction,
  notificationWindowEvent,
} from '#shared/channels/names';
import { NotificationConstants } from '#shared/channels/notification-constants';
import type { RingingCall } from '#shared/channels/ringing-calls';
import type {
  ListDirection,
  NotificationsEnvironment,
  NotificationWindowMessage,
  NotificationWindowState,
  PushArguments,
  PushChannel,
} from '#shared/channels/types';
import { createPrefixedLogger, type Logger } from '#shared/logging/prefixed-logger';
import { deepEqual } from '#shared/values/deep-equal';
import type { Display } from '#shell';
import { channels } from '../messaging/channels';
import type { ServiceContext } from '../platform/service-context';
import { logFailure } from '../subscriptions/log-failure';
import { translationService } from '../translation/translation-service';
import type { AppWindow } from '../window/app-window';
import { getApplicationStartupUrl } from '../window/url-helper';
import {
  AppWindowLabels,
  type AppWindowOptions,
  minimumWindowHeight,
  notificationWindowParameters,
} from '../window/window-parameters';

/** A page that never starts must not fill the memory. */
const maxHeldMessages = 1000;

/** A page that keeps crashing must not keep the machine busy. */
const recoveryIntervalMs = 5000;

/** Owns the popup's window: passes the bus on to its page, and shows it at the corner as high as the page asks. */
export abstract class NotificationWindowService {
  protected abstract readonly listDirection: ListDirection;
  protected readonly logger: Logger;
  protected readonly yPadding: number;
  private readonly xPadding: number;
  private readonly width: number;
  /**
   * The place a window is created at, renewed by each display event that gets through. A visible
   * popup is placed from the current primary display instead.
   */
  private xPosition = 0;
  private yPosition = 0;

  private notificationsWindow?: AppWindow;
  /**
   * The last state applied, kept so that a display change can apply it again.
   */
  private windowState: NotificationWindowState = { show: false };
  /** While the page loads and can't hear them yet. */
  private heldMessages?: (() => void)[];
  /** What a new page must be told again. */
  private ringingCalls: RingingCall[] = [];
  private logOptions?: PushArguments<typeof NotificationConstants.loggerSetOptions>;
  /**
   * Minus infinity makes the first recovery start without a wait.
   */
  private lastRecoveryTime = Number.NEGATIVE_INFINITY;

  private initializedField = false;
  private subscriptions = new Subscription();
  private windowSubscriptions?: Subscription;
  /**
   * Fires each time a page reports its start, so also for the page of a recreated window.
   */
  private readonly pageInitialized = new Subject<void>();

  /** The primary display at once, and again when it changes or another one takes its place. */
  protected readonly primaryDisplayEvent$ = defer(() => this.context.displayService.primaryDisplayChanged$).pipe(
    switchMap((display) => this.context.displayService.listenDisplayEvents(display)),
    tap({
      next: (display) => this.logger.info('Primary display changed', { display }),
      error: (error) => this.logger.error('primaryDisplayChanged$ pipe error', error),
    }),
    shareReplay({ bufferSize: 1, refCount: true }),
  );

  constructor(private readonly context: ServiceContext) {
    this.logger = createPrefixedLogger('[NotificationWindowService]', context.logger);
    const { windowWidth, xOffset, yOffset } = context.configurationService.notifications;
    this.width = windowWidth;
    this.xPadding = xOffset;
    this.yPadding = yOffset;
  }

  protected abstract recalculateYPosition(display: Display, height: number): number;
  protected abstract showNotificationWindow(): void;
  protected abstract hideNotificationWindow(): void;

  protected get notificationWindowOptions(): AppWindowOptions {
    return { ...notificationWindowParameters(), width: this.width, x: this.xPosition, y: this.yPosition };
  }

  get initialized(): boolean {
    return this.initializedField;
  }

  initialize(): void {
    const { notification$, ringingCalls$ } = this.context.mainWindowService;
    this.createWindow();

    this.observe('logger.logOptionsUpdate$', this.context.logger.logOptionsUpdate$, (logOptions) => {
      // Remembered as well as sent, because `createWindow` repeats the options to a new page.
      this.logOptions = logOptions;
      this.send(NotificationConstants.loggerSetOptions, ...logOptions);
    });
    this.observe('translationService.languageChanged$', translationService.languageChanged$, (language) =>
      this.send(languageChange, language),
    );
    this.observe('notification$', channels.stream(notificationWindowEvent), ([action]) => this.onServiceAction(action));
    this.observe('primaryDisplayEvent$', this.primaryDisplayEvent$, (display) => this.onDisplayEvent(display));
    // A bus record of that type would take the place of the popup's environment.
    const records$ = notification$.pipe(filter(({ type }) => type !== NotificationWindowMessageTypes.Environment));
    this.observe('mainWindowService.notification$', records$, (record) => this.notify(record));
    this.observe('ringingCalls$', ringingCalls$, (calls) => (this.ringingCalls = calls));

    const environment$ = this.primaryDisplayEvent$.pipe(
      map((display) => this.createEnvironmentModel(display)),
      distinctUntilChanged((before, now) => deepEqual(before, now)),
    );
    this.observe(
      'notificationsWindowInitializedSubject',
      this.pageInitialized.pipe(switchMap(() => environment$)),
      (environment) => {
        this.logger.info('initialized');
        this.sendNotificationsEnvironment(environment);
      },
    );

    // Opens the gate in `hasWindow`, which needs this flag as well as a window.
    this.initializedField = true;
    this.logger.info('initializedField set to true');
  }

  /**
   * The streams end before the window goes, so no reaction can reach for a window that is no
   * longer there.
   */
  dispose(): void {
    channels.removeAll(notificationWindowEvent);
    this.subscriptions.unsubscribe();
    // A closed `Subscription` would at once end whatever is added to it, so a later `initialize`
    // needs a fresh one.
    this.subscriptions = new Subscription();
    this.destroyWindow();
    this.initializedField = false;
  }

  notify(payload: NotificationWindowMessage): void {
    // Without a window the message is lost; while the page loads, `send` holds it.
    if (this.hasWindow) this.send(notificationWindowAction, payload);
  }

  private recalculateXPosition({ workArea }: Display): number {
    // The right edge of the work area less the popup and its margin: with an area from 0 to 1920,
    // a width of 400 and an offset of 20, x is 1500.
    return workArea.x + workArea.width - this.width - this.xPadding;
  }

  private onDisplayEvent(display: Display): void {
    this.logger.info('On display event received', display);
    this.xPosition = this.recalculateXPosition(display);
    this.yPosition = this.recalculateYPosition(display, minimumWindowHeight);
    // Cards move along: the page has no reason to ask for its window again, and one of them may be a call.
    if (!this.windowState.show) {
      // A hidden window waits at the corner with no width; `updateWindowState` gives it its real
      // size when it is next shown.
      this.window.setBounds({ x: this.xPosition, y: this.yPosition, height: minimumWindowHeight, width: 0 });
    }
    // Moves a visible popup to the corner of the current primary display with its height
    // unchanged, and hides a hidden one again.
    this.updateWindowState(this.windowState);
  }

  protected createWindow(): void {
    const url = getApplicationStartupUrl('notifications/index', this.context.startupOptions);
    const window = this.context.windowFactory({
      ...this.notificationWindowOptions,
      label: AppWindowLabels.Notification,
      webRtcRedirectionEnvironments: [],
    });
    this.notificationsWindow = window;
    window.setVisibleOnAllWorkspaces(true);
    // The field has to be set by now: subclasses reach the window through the `window` getter,
    // which asserts that there is one.
    this.updateWindowState({ show: false });
    // The window logs a failed load itself.
    window.open(url, this.context.startupOptions.openDevToolsFor.notifications).catch(() => {});
    this.windowSubscriptions = window.close$.subscribe(({ event }) => {
      // A request to close only hides the popup, so later notifications still have a window.
      event.preventDefault();
      this.updateWindowState({ show: false });
    });
    this.windowSubscriptions.add(this.recoverWhenLost(window));

    // The older calls first, so that each card comes back where it stood.
    const missed = this.heldMessages ?? [];
    // An empty list, unlike `undefined`, makes `send` queue. The log options and the ringing calls
    // therefore wait for the new page, ahead of what was missed in the meantime.
    this.heldMessages = [];
    if (this.logOptions) this.send(NotificationConstants.loggerSetOptions, ...this.logOptions);
    for (const call of this.ringingCalls) this.notify(call);
    this.heldMessages.push(...missed);
  }

  protected destroyWindow(): void {
    // The listeners go first, so that events raised by the disposal can't start a recovery.
    this.windowSubscriptions?.unsubscribe();
    this.notificationsWindow?.dispose();
    this.notificationsWindow = undefined;
  }

  /** Nobody would notice the loss, and every later call would ring unseen. */
  private recoverWhenLost(window: AppWindow): Subscription {
    // Whichever comes first, a crash or a closing, counts once; `createWindow` sets up the same
    // watch for the next window.
    return merge(window.renderProcessGone$, window.closed$)
      .pipe(
        take(1),
        switchMap(() => {
          this.logger.error("The popup's page is gone, recreating window");
          // From here on messages are held for the next page. If the lost page was still loading,
          // the ones already waiting are kept.
          this.heldMessages ??= [];
          this.updateWindowState({ show: false });
          // Recoveries start at least five seconds apart: after one at 10,000 ms, a loss at 12,000
          // waits 3,000 ms, and a loss at 20,000 waits none.
          return timer(Math.max(this.lastRecoveryTime + recoveryIntervalMs - performance.now(), 0));
        }),
        tap(() => {
          this.lastRecoveryTime = performance.now();
          // This ends the very subscription that is running, but the new window still follows,
          // because the function runs to its end.
          this.destroyWindow();
          this.createWindow();
        }),
        logFailure(this.logger, 'Recovery pipe error'),
      )
      .subscribe();
  }

  private onServiceAction(action: NotificationWindowMessage): void {
    const { type, payload } = action;
    // Handled before the general log line below, so that a log message from the page is written
    // once.
    if (type === NotificationWindowMessageTypes.LogInfo) {
      this.logger.info('On log info action', payload);
      return;
    }

    this.logger.info('On service action', action);
    if (type === NotificationWindowMessageTypes.WindowStateUpdate) {
      const state = payload as NotificationWindowState;
      this.logger.info(`On update window state ${state.height}`, action);
      this.updateWindowState(state);
    } else if (type === NotificationWindowMessageTypes.Initialized) {
      const held = this.heldMessages ?? [];
      // The queue must be lifted before `pageInitialized` fires. The environment then goes
      // straight to the page when the display is known, ahead of the held messages; otherwise it
      // would join a queue that nobody empties until another page starts.
      this.heldMessages = undefined;
      this.pageInitialized.next();
      for (const deliver of held) deliver();
    } else {
      // Types with no meaning for the window itself go on to the main window's bus.
      this.context.mainWindowService.publish({ type, payload });
    }
  }

  private updateWindowState(state: NotificationWindowState): void {
    this.windowState = state;
    if (!state.show) {
      this.hideNotificationWindow();
      return;
    }

    this.showNotificationWindow();
    const display = this.context.displayService.getPrimaryDisplay();
    // Rounded up so that the last line of content isn't cut: 120.2 becomes 121, and the vertical
    // position is worked out from that same height.
    const height = Math.ceil(state.height);
    this.window.setBounds({
      x: Math.round(this.recalculateXPosition(display)),
      y: Math.round(this.recalculateYPosition(display, height)),
      width: this.width,
      height,
    });
  }

  private sendNotificationsEnvironment(environment: NotificationsEnvironment): void {
    this.logger.info('Sending environment', environment);
    this.send(notificationWindowAction, { type: NotificationWindowMessageTypes.Environment, payload: environment });
  }

  /**
   * The page learns the size of the work area, not its position, so a display that merely moves
   * yields an equal environment and no message.
   */
  private createEnvironmentModel({ workArea: { height, width } }: Display): NotificationsEnvironment {
    const { listDirection } = this;
    return {
      display: { height, width },
      configuration: this.context.configurationService.notifications,
      listDirection,
    };
  }

  /**
   * False before `initialize` has finished and after `dispose`.
   */
  private get hasWindow(): boolean {
    return this.initializedField && this.notificationsWindow !== undefined;
  }

  protected get window(): AppWindow {
    assertIsDefined(this.notificationsWindow, '[NotificationWindowService] notificationsWindow is missed');
    return this.notificationsWindow;
  }

  private send<Channel extends PushChannel>(channel: Channel, ...args: PushArguments<Channel>): void {
    // The window is looked up on delivery, not when the message is queued, so a held message
    // reaches the window that replaced the lost one.
    const deliver = () => this.window.ipcSend(channel, ...args);
    // Beyond the limit the oldest message goes: the 1001st pushes out the first.
    if (this.heldMessages) this.heldMessages = [...this.heldMessages, deliver].slice(-maxHeldMessages);
    else deliver();
  }

  /** Passes values only while there is a window, so not those that a stream replays during `initialize`. */
  private observe<Value>(name: string, stream: Observable<Value>, reaction: (value: Value) => void): void {
    // The check comes before the reaction, so a reaction may use `window` freely. `dispose` ends
    // all of these subscriptions together.
    this.subscriptions.add(
      stream
        .pipe(
          filter(() => this.hasWindow),
          tap(reaction),
          logFailure(this.logger, `${name} pipe error`),
        )
        .subscribe(),
    );
  }
}
