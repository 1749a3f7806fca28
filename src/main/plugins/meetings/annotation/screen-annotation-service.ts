/*
 * Keeps one window over the display that a meeting shares and passes drawing requests on to it. A
 * request with a display creates the window, or shows the present one again; the other requests
 * are dropped while there is none. Creation sets the window and the display's size, which later
 * strokes read, and a change of the display updates that size. What belongs to one window, such as
 * its timers and the watch on its display, sits in a group made for that window, while the logout
 * and log option subscriptions last until dispose.
 */
import { filter, interval, pairwise, Subscription, take, timer } from 'rxjs';
import { withoutQuery } from '#shared/addresses/without-query';
import {
  AnnotationEventNames,
  AnnotationWindowCommands,
  AnnotationWindowQueries,
  AnnotatorEventNames,
  meetingClientAnnotationWindowCreatedEvent,
  meetingClientWindowDisplayChanged,
} from '#shared/channels/annotations';
import { meetingLogoutEvent } from '#shared/channels/meetings';
import { PreloadQueries } from '#shared/channels/names';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { PresenterDisplayInfo } from '#shared/channels/types';
import { createPrefixedLogger, type Logger } from '#shared/logging/prefixed-logger';
import { deepEqual } from '#shared/values/deep-equal';
import type { Display, Page, Rectangle, Size } from '#shell';
import { channels } from '../../../messaging/channels';
import type { SenderRights } from '../../../messaging/sender-rights';
import type { AppWindow } from '../../../window/app-window';
import { processIdsChannels } from '../../../window/window-rights';
import { failedToHandle, guarded } from '../../guarded';
import { whileOpen } from '../../while-open';
import { WindowLabels } from '../constants';
import type { MeetingContext } from '../meeting-context';
import { orphaned$, overlayOptions } from './overlay-window';
import type { AnnotationEvents } from './screen-annotation-bridge';

/** Set as soon as the window is ready, click-through blurs the desktop and hides the page. */
const clickThroughDelayMs = 300;
/** Some systems drop the on-top state at a click on the taskbar. */
const onTopIntervalMs = 300;

/**
 * Requests that reach the overlay with their payload unchanged, each beside the message it
 * becomes. Strokes are not listed, because the display's size is added to them on the way.
 */
const forwarded = [
  [AnnotationEventNames.Connect, AnnotatorEventNames.AddAnnotatorEvent],
  [AnnotationEventNames.ColorUpdated, AnnotatorEventNames.UpdateAnnotatorColorEvent],
  [AnnotationEventNames.ShowAnnotationTooltipUpdated, AnnotatorEventNames.UpdateShowAnnotationTooltipEvent],
  [AnnotationEventNames.RemoveAnnotator, AnnotatorEventNames.RemoveAnnotatorEvent],
] as const;

/**
 * The channels granted to the overlay's page. Both annotation groups are spread whole, so a
 * command or query added to either is granted here too.
 */
const rights: SenderRights = {
  channels: [
    ...processIdsChannels,
    PreloadQueries.MachineInformation,
    PreloadQueries.ApplicationInformation,
    NotificationConstants.loggerSendMessage,
    ...Object.values(AnnotationWindowCommands),
    ...Object.values(AnnotationWindowQueries),
  ],
};

/** One row and one column stay free: the picture of a display that is wholly covered turns black. */
const inset = ({ bounds, size }: Display): Rectangle => ({
  x: bounds.x + 1,
  y: bounds.y + 1,
  width: size.width - 1,
  height: size.height - 1,
});

/** Owns the one window in which the drawings of a meeting show over the shared display. */
export class ScreenAnnotationService {
  private readonly logger: Logger;
  /**
   * Can't be used again after dispose: RxJS tears down at once whatever is added to an
   * unsubscribed Subscription.
   */
  private readonly subscriptions = new Subscription();
  /**
   * Undefined while no overlay is open, which is how requests without a window come to nothing.
   */
  private annotationWindow?: AppWindow;
  /**
   * Needed only to take the meeting out of full screen; this service never closes it.
   */
  private meetingWindow?: AppWindow;
  /**
   * The display's full size, not the window's, which is one less each way.
   */
  private size: Size = { width: 0, height: 0 };

  constructor(
    private readonly context: MeetingContext,
    private readonly events: AnnotationEvents,
  ) {
    this.logger = createPrefixedLogger('[Screen annotations]', context.loggerService);
  }

  initialize(): void {
    const { events, logger, subscriptions } = this;
    const { mainWindowService, loggerService } = this.context;
    subscriptions.add(
      mainWindowService.notification$.pipe(ofBusType(meetingLogoutEvent)).subscribe(() => this.stopWindow()),
    );
    // New options go to the overlay only if it is open at that moment; they aren't kept here for a
    // later window.
    subscriptions.add(
      loggerService.logOptionsUpdate$.subscribe(([loggerOptions, detailed]) =>
        this.annotationWindow?.ipcSend(NotificationConstants.loggerSetOptions, loggerOptions, detailed),
      ),
    );

    const { ScreenId, Map: Stroke, ClearScreen, StopWindow } = AnnotationEventNames;
    // Logs the request even when there is no overlay, then returns the window or undefined, so
    // that callers can drop the request with optional chaining.
    const overlayFor = (request: string, sender: Page, payload?: unknown) => {
      logger.debug(request, { sender: sender.id, payload });
      return this.annotationWindow;
    };
    events.on(
      ScreenId,
      guarded(logger, failedToHandle(ScreenId), (sender: Page, display?: PresenterDisplayInfo) =>
        this.show(sender, display),
      ),
    );
    for (const [request, channel] of forwarded) {
      events.on(request, (sender, payload) => overlayFor(request, sender, payload)?.ipcSend(channel, payload));
    }
    // The size is read at each stroke, so one drawn after a change of resolution carries the new
    // size. It is spread in last and wins over fields of the same name in the stroke.
    events.on(Stroke, (sender, stroke) => {
      const { width: physicalWidth, height: physicalHeight } = this.size;
      overlayFor(Stroke, sender, stroke)?.ipcSend(AnnotatorEventNames.AddCoordinateEvent, {
        ...stroke,
        physicalWidth,
        physicalHeight,
      });
    });
    events.on(ClearScreen, (sender) => overlayFor(ClearScreen, sender)?.ipcSend(AnnotatorEventNames.ClearScreenEvent));
    events.on(StopWindow, (sender) => overlayFor(StopWindow, sender) && this.stopWindow());
  }

  /**
   * The listeners go first, so that no request can open another window during the teardown. All
   * listeners on the shared events object go, whoever added them.
   */
  dispose(): void {
    this.events.removeAllListeners();
    this.stopWindow();
    this.meetingWindow = undefined;
    this.subscriptions.unsubscribe();
  }

  setMeetingWindow(meetingWindow: AppWindow): void {
    this.meetingWindow = meetingWindow;
  }

  /**
   * Leaves the field alone: the callback given to whileOpen in create clears it.
   */
  stopWindow(): void {
    this.annotationWindow?.closeAndDestroy();
  }

  private show(sender: Page, display?: PresenterDisplayInfo): void {
    this.logger.debug('screen-id', display);
    // Comparing with false covers two cases at once: a missing window gives undefined and a
    // destroyed one true, and both are skipped.
    if (this.meetingWindow?.isDestroyed === false) void this.meetingWindow.exitFullScreen();
    void this.context.mainWindowService.withMainWindow((window) => window.exitFullScreen());
    // The display in the request matters only when a window has to be created.
    if (this.annotationWindow) this.annotationWindow.showOnAllScreen();
    else if (display) this.create(sender, display);
    else this.logger.debug('no physical screen chosen. Bailing out');
  }

  private create(sender: Page, display: PresenterDisplayInfo): void {
    const { windowFactory, getPreloadPath, getStartupUrl, startupOptions, loggerService } = this.context;
    this.size = display.size;
    const window = windowFactory({
      ...overlayOptions,
      ...inset(display),
      label: WindowLabels.ScreenAnnotation,
      page: { bridgeScript: getPreloadPath('preload-annotations.js'), isolated: false, backgroundThrottling: false },
      rights,
    });
    // Set before the page loads, so that a second request meanwhile finds this window and creates
    // no other.
    this.annotationWindow = window;

    const group = whileOpen(window, () => (this.annotationWindow = undefined));
    group.add(orphaned$(window, sender).subscribe(() => this.stopWindow()));
    group.add(timer(clickThroughDelayMs).subscribe(() => window.setIgnoreMouseEvents(true, { forward: false })));
    // Runs once, at the first readiness. The page gets its display before the window is shown, and
    // the sender hears of the window last.
    group.add(
      window.readyToShow$.pipe(take(1)).subscribe(() => {
        window.disableMenu();
        window.setVisibleOnAllWorkspaces(true);
        // The size is read afresh, since followDisplay may have changed it after the window was
        // created.
        window.setSize(this.size.width - 1, this.size.height - 1);
        window.setFullScreenable(false);
        window.ipcSend(AnnotatorEventNames.InitPresenter, display);
        window.showOnAllScreen();
        // In the window's group, so that the repetition ends with the window.
        group.add(interval(onTopIntervalMs).subscribe(() => window.setAlwaysOnTop(true, 'screen-saver')));
        channels.push(sender, meetingClientAnnotationWindowCreatedEvent);
      }),
    );
    group.add(this.followDisplay(window, sender));

    // Made anew each time, so that it names the current language.
    const url = getStartupUrl('annotations/index', startupOptions);
    loggerService.debug(`annotationWindow open ${withoutQuery(url)}`);
    // A page that fails to load takes its window along, so that a later request can start anew.
    window.open(url, startupOptions.openDevToolsFor.annotations).catch(() => window.closeAndDestroy());
  }

  /**
   * Compares each report with the one before, so the first alone changes nothing. A display that
   * only moves, say from x 0 to x 1920, puts the window at x 1921 and sends no message.
   */
  private followDisplay(window: AppWindow, sender: Page): Subscription {
    const { displayService } = this.context;
    const failure = 'Exception in handling changes to display settings in screen annotation service';
    return displayService
      .listenDisplayEvents(displayService.getWindowDisplay(window))
      .pipe(
        pairwise(),
        filter(([previous, current]) => !deepEqual(previous.bounds, current.bounds)),
      )
      .subscribe(
        guarded(this.logger, failure, ([previous, current]) => {
          this.logger.debug('Display settings changed. Inform other attendees');
          window.setBounds(inset(current));
          this.size = current.size;
          // Only a new size goes further. From 1920 by 1080 to 1280 by 720, the window becomes
          // 1279 by 719, strokes carry 1280 by 720, and both the meeting page and the overlay are
          // told.
          if (deepEqual(previous.size, current.size)) return;
          channels.push(sender, meetingClientWindowDisplayChanged);
          window.ipcSend(AnnotatorEventNames.ResetPenPositionEvent, current);
        }),
      );
  }
}
