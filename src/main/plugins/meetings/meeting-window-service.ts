/*
 * Runs meetings in windows of their own, driven by messages from the host page. A start message
 * leads through start() to a hidden window, a record in context.meetings and the streams set up by
 * watch(), which later move that record from Loading to Loaded or Failed. What happens at the end
 * depends on whether the record still exists: closed() reports to the host only for a window whose
 * record it finds, so code that wants silence deletes the record first. The subscriptions field
 * gathers the listeners, so initialize() has to run before any message counts, and dispose() ends
 * them together.
 */
import {
  concatMap,
  filter,
  from,
  map,
  merge,
  of,
  Subject,
  Subscription,
  switchMap,
  take,
  takeUntil,
  timer,
} from 'rxjs';
import { withoutQuery } from '#shared/addresses/without-query';
import * as names from '#shared/channels/meetings';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { BusPayload, BusType, StartMeetingPayload } from '#shared/channels/types';
import type { Logger } from '#shared/logging/prefixed-logger';
import { meetingOfLink } from '#shared/meetings/meeting-address';
import { withoutSecrets } from '#shared/telemetry/without-secrets';
import { app, type PageId, session } from '#shell';
import type { AuthenticationStatus } from '../../authentication/authentication-service';
import { shellEvents } from '../../subscriptions/shell-events';
import type { AppWindow } from '../../window/app-window';
import type { ExtraHeader } from '../../window/extra-headers';
import { failedToHandle, guarded } from '../guarded';
import { whileOpen } from '../while-open';
import type { ScreenAnnotationService } from './annotation/screen-annotation-service';
import { loadFailure$ } from './load-failures';
import type { MeetingContext } from './meeting-context';
import { clearMeetingCookies } from './meeting-cookies';
import { answerMeetingPages } from './meeting-page-requests';
import { meetingWindowOptions } from './meeting-window-options';
import { type MeetingWindowRecord, MeetingWindowState } from './meeting-window-state-service';

/**
 * Pause before each window after the first during a restore. With three minimized windows they
 * come back after about 0, 10 and 20 ms.
 */
const restoreStepMs = 10;
/** A page that hangs never leaves by itself. */
const leavingLimitMs = 5000;

/** Keeps one window for each meeting that the host asks for, and tells the host what becomes of it. */
export class MeetingWindowService {
  private readonly logger: Logger;
  private readonly subscriptions = new Subscription();
  /**
   * Carries the id of each page that reports itself alive. One subject serves all windows, so
   * watch() filters it by its own window's id.
   */
  private readonly cameToLife = new Subject<PageId>();
  private status: AuthenticationStatus = 'NotInitialized';
  private mainWindow?: AppWindow;
  /**
   * True only while signOut() destroys the windows. It makes afterMeeting() return early, so that
   * a logout neither forgets links nor quits the application.
   */
  private isLogoutInProcess = false;
  /** A page that never came to life may be a broken copy in the cache. */
  private meetingWasLoadSuccessfully = true;

  constructor(
    private readonly context: MeetingContext,
    private readonly annotations: Pick<ScreenAnnotationService, 'setMeetingWindow'>,
  ) {
    this.logger = context.loggerService;
  }

  /**
   * The field may still hold a window that has been destroyed, so callers ask here and get
   * undefined both for that and for no window at all.
   */
  private get liveMainWindow(): AppWindow | undefined {
    return this.mainWindow?.isDestroyed ? undefined : this.mainWindow;
  }

  /**
   * Only an explicit NotAuthenticated counts. While the status is still NotInitialized nobody is
   * treated as a guest, so the end of a meeting can't quit the application during startup.
   */
  private get isSignedOut(): boolean {
    return this.status === 'NotAuthenticated';
  }

  initialize(): void {
    const { context, logger, subscriptions } = this;
    subscriptions.add(this.restoreOnActivation());
    subscriptions.add(
      context.authenticationService.authenticationStatus$.subscribe((status) => (this.status = status)),
    );
    subscriptions.add(context.mainWindowService.mainWindow$.subscribe((window) => (this.mainWindow = window)));

    this.onRecord(names.startMeetingEvent, (meeting) => this.start(meeting), 'Failed to create meeting window');
    this.onRecord(names.focusMeetingEvent, ({ meetingId }) => {
      logger.info('Focus window for a meeting', { meetingId });
      context.meetings.getMeetingWindowByMeetingId(meetingId)?.showAndFocus();
    });
    this.onRecord(names.endMeetingEvent, ({ meetingId }) => this.askToEnd(meetingId));
    // Answers only when the meeting is unknown here. For a meeting that still has a record the
    // host hears nothing, which means that it goes on.
    this.onRecord(names.checkMeetingEvent, ({ meetingId }) => {
      if (!context.meetings.getMeeting(meetingId)) context.hostQueue.notify(names.meetingLeftEvent, { meetingId });
    });
    this.onRecord(NotificationConstants.ipcInitialized, () => this.announceOpenMeetings());
    this.onRecord(names.meetingLogoutEvent, () => this.signOut());
    this.onRecord(names.meetingError, (error) =>
      logger.error('[Meeting Error] Unhandled meeting error', withoutSecrets(error)),
    );
    this.onRecord(names.AuthEvents.AuthTokenUpdated, (token) => token && this.updateToken(token));

    subscriptions.add(
      answerMeetingPages(context, {
        isSignedOut: () => this.isSignedOut,
        cameToLife: ({ id }) => {
          // A living page shows that the copy it was loaded from works, so the next window is
          // requested without the no-cache header again.
          this.meetingWasLoadSuccessfully = true;
          this.cameToLife.next(id);
        },
        needsSignIn: (meeting) => {
          this.closeUnannounced(meeting);
          this.liveMainWindow?.showAndFocus();
        },
        // The record has to go before afterMeeting() runs, because that method counts the
        // remaining records to decide whether the application is still needed.
        ended: (meeting) => {
          this.closeUnannounced(meeting);
          this.afterMeeting(meeting);
        },
      }),
    );
  }

  dispose(): Promise<void> {
    // Ends the message handlers and the window groups before the windows are destroyed. An RxJS
    // subscription that has been closed tears down whatever is added to it later, so a disposed
    // service can't be initialized again.
    this.subscriptions.unsubscribe();
    return this.signOut();
  }

  /**
   * Picks one type of message out of the host's notifications and hands its payload to the
   * handler, wrapped in guarded(). Callers without a failure text of their own get one made from
   * the type.
   */
  private onRecord<Type extends BusType>(
    type: Type,
    handler: (payload: BusPayload<Type>) => unknown,
    failure = failedToHandle(type),
  ): void {
    const payloads$ = this.context.mainWindowService.notification$.pipe(
      ofBusType(type),
      map(({ payload }) => payload as BusPayload<Type>),
    );
    this.subscriptions.add(payloads$.subscribe(guarded(this.logger, failure, handler)));
  }

  /**
   * Takes one of four ways: a leaving meeting is queued, an open one is focused, an untrusted
   * address is refused, and anything else gets a new window. A second start for the same id
   * therefore doesn't create a second window.
   */
  private start(meeting: StartMeetingPayload): void {
    const { context, logger } = this;
    const { meetingId, loginUrl, title, authToken } = meeting;
    const open = context.meetings.getMeeting(meetingId);
    if (open?.state === MeetingWindowState.Leaving) {
      logger.info('The meeting opens again once its window is gone.', { meetingId });
      // A leaving window can't be taken back, so the request waits on the record until closed()
      // starts it. A further request for the same meeting overwrites it, and the last one wins.
      context.meetings.openNext(meetingId, meeting);
      this.closeSoon(open.appWindow);
      return;
    }
    if (open) {
      logger.info('Window for meeting is already registered.', { meetingId });
      open.appWindow.showAndFocus();
      context.hostQueue.notify(names.meetingLoadedSuccessfullyEvent, { meetingId });
      return;
    }
    // Checked before a window or a record exists, so a refusal leaves nothing to tidy up. The host
    // gets its whole payload back with the message.
    if (!context.configuration.isTrusted(loginUrl)) {
      logger.warn('The address is no meeting of this service', { loginUrl: withoutQuery(loginUrl) });
      context.mainWindowService.notify(names.meetingCantLoadEvent, meeting);
      return;
    }

    logger.info('Creating new window for a meeting', { meetingId, loginUrl: withoutQuery(loginUrl) });
    const options = meetingWindowOptions(context, this.liveMainWindow);
    // Created hidden. The streams in watch() decide when it appears, and whether it takes the
    // focus.
    const window = context.windowFactory({ ...options, title, show: false });
    window.setAppId('meeting.window');
    // The record must be there before watch() and open(), since their handlers look the meeting up
    // by its id or its window. Listening in turn starts before loading, so that no early event is
    // missed.
    context.meetings.addMeetingWindow(meetingId, window, authToken);
    this.watch(window, meeting);
    window.open(loginUrl, context.startupOptions.openDevToolsFor.meeting, this.requestHeaders()).catch((error) => {
      // By now the meeting may have another window.
      if (window.isDestroyed) return;
      logger.error('Failed to load meeting', { meetingId, error });
      context.meetings.updateMeetingState(meetingId, MeetingWindowState.Failed);
    });
    // Cleared only after requestHeaders() has read it for this window. A first meeting is asked
    // for with the language alone; if a second starts before any page came to life, it also gets
    // the no-cache header.
    this.meetingWasLoadSuccessfully = false;
    this.annotations.setMeetingWindow(window);
    logger.info('New window for a meeting has been created.', { meetingId, meetingWindowId: window.id });
  }

  private requestHeaders(): ExtraHeader[] {
    const language = { header: 'Accept-Language', value: this.context.translationService.currentLanguage };
    const noCache = { header: 'Cache-Control', value: 'no-store, no-cache, max-age=0, must-revalidate' };
    return this.meetingWasLoadSuccessfully ? [language] : [language, noCache];
  }

  /**
   * Ties all listeners and media permissions of one window to a single group. The group is also
   * part of the service's subscriptions, so dispose() ends it even if the window is still open.
   */
  private watch(window: AppWindow, meeting: StartMeetingPayload): void {
    const { logger } = this;
    const { meetings, hostQueue, mainWindowService, configuration } = this.context;
    const { meetingId, loginUrl } = meeting;
    const group = whileOpen(
      window,
      guarded(logger, 'Failed to handle meeting window closed', () => this.closed(window)),
    );
    this.subscriptions.add(group);

    // What allowMedia() returns goes into the group as its teardown, so the permission lasts no
    // longer than the group.
    group.add(session.allowMedia(new URL(loginUrl).origin));
    group.add(
      // The service may send the page on to another of its hosts.
      window.didNavigate$
        .pipe(filter(({ event: [, url] }) => configuration.isTrusted(url)))
        .subscribe(({ event: [, url] }) => group.add(session.allowMedia(new URL(url).origin))),
    );
    // Until its page draws a title bar, it could be neither moved nor closed.
    if (!this.isSignedOut) group.add(window.didAppear$.pipe(take(1)).subscribe(() => window.showInactive()));
    // One picture that never arrives keeps a page loading, though its meeting runs.
    const ready$ = merge(window.readyToShow$, this.cameToLife.pipe(filter((id) => id === window.id)));
    // Whichever signal comes first counts, the window's or the page's own. The other one is
    // ignored, so the window isn't pulled to the front a second time.
    group.add(
      ready$.pipe(take(1)).subscribe(() => {
        // False when the meeting was asked to end while it was loading. Then the window must not
        // come forward, and the host must not hear of a loaded meeting.
        if (!meetings.updateMeetingState(meetingId, MeetingWindowState.Loaded)) return;
        window.showAndFocus();
        hostQueue.notify(names.meetingLoadedSuccessfullyEvent, { meetingId });
      }),
    );
    group.add(
      window.close$.subscribe(
        guarded(logger, 'Failed to handle meeting window close start', () => this.closing(window)),
      ),
    );
    group.add(
      loadFailure$(window, ready$, loginUrl, logger).subscribe(
        guarded(logger, 'Failed to handle fail event', () => {
          // Has to come before the window is destroyed: closed() deletes the record, and without
          // it a leaving meeting could no longer be told from a wanted one. The Failed state also
          // makes afterMeeting() skip this meeting.
          const isWanted = meetings.updateMeetingState(meetingId, MeetingWindowState.Failed);
          window.closeAndDestroy();
          if (isWanted) mainWindowService.notify(names.meetingCantLoadEvent, meeting);
        }),
      ),
    );
  }

  /** Meetings outlive a host page that is lost or reloaded. Its successor has to list them and renew their tokens. */
  private announceOpenMeetings(): void {
    const { meetings, hostQueue } = this.context;
    for (const { meetingId, state } of meetings.getAllMeetings()) {
      // A meeting that is still loading is left out, as watch() announces it once it is ready.
      if (state === MeetingWindowState.Loaded) hostQueue.notify(names.meetingLoadedSuccessfullyEvent, { meetingId });
    }
  }

  private closing(window: AppWindow): void {
    const windowId = window.id;
    this.logger.info('Meeting window is going to be closed.', { windowId });
    const meeting = this.context.meetings.getMeetingByWindowId(windowId);
    if (!meeting) return;
    this.logger.info('found meeting for window that is going to be closed.', {
      windowId,
      meetingId: meeting.meetingId,
    });
    // Only informs the page. Nothing here destroys the window.
    window.ipcSend(names.MeetingWindowEvents.CloseWindow);
  }

  /**
   * Finds no record when closeUnannounced() has removed it beforehand, and then stays silent
   * towards the host.
   */
  private closed(window: AppWindow): void {
    const { meetings, hostQueue } = this.context;
    this.logger.info('Meeting window is closed.');
    const meeting = meetings.getMeetingByWindowId(window.id);
    if (!meeting) return;
    const { meetingId } = meeting;
    this.logger.info('found meeting for closed window', { meetingId });
    hostQueue.notify(names.meetingLeftEvent, { meetingId });
    // Must precede the start of the next meeting. Otherwise start() would find the old record in
    // its Leaving state and queue the request again.
    meetings.deleteMeetingWindow(meetingId);
    if (meeting.next) this.start(meeting.next);
    this.afterMeeting(meeting);
  }

  /**
   * Deletes the record first, so that closed() finds nothing and sends no message that the meeting
   * was left. A queued start is still honoured.
   */
  private closeUnannounced({ meetingId, appWindow, next }: MeetingWindowRecord): void {
    this.context.meetings.deleteMeetingWindow(meetingId);
    appWindow.closeAndDestroy();
    if (next) this.start(next);
  }

  /**
   * Works on the record as it was before deletion. Take a guest without a main window whose only
   * meeting was Loaded: no records remain, and the application quits. With a second meeting open
   * it stays, and a meeting that was still Loading or had Failed changes nothing.
   */
  private afterMeeting({ meetingId, state, next }: MeetingWindowRecord): void {
    const wasLoaded = state === MeetingWindowState.Loaded || state === MeetingWindowState.Leaving;
    if (this.isLogoutInProcess || !wasLoaded) return;
    const { meetings, protocolService } = this.context;
    // Or a guest's next sign-in would lead back into the meeting.
    if (!next) protocolService.forgetLink((link) => meetingOfLink(link, '')?.meetingId === meetingId);
    // For a guest, the meeting was all that the application ran for.
    if (this.isSignedOut && !meetings.hasActiveMeetings() && !this.liveMainWindow) app.quit();
  }

  /** The page leaves the meeting and closes its window by itself. */
  private askToEnd(meetingId: string): void {
    this.logger.info('Closing a window for a meeting', { meetingId });
    const { meetings, hostQueue } = this.context;
    const window = meetings.getMeetingWindowByMeetingId(meetingId);
    if (!window) {
      // A page that asked for a sign-in has gone without a word.
      hostQueue.notify(names.meetingLeftEvent, { meetingId });
      return;
    }
    // A stranger's page wouldn't, and shows no title bar either.
    if (!this.context.configuration.isTrusted(window.getUrl())) {
      // The record is kept, so closed() can still report to the host that the meeting was left.
      window.closeAndDestroy();
      return;
    }
    this.logger.info('Send message to window', { eventId: names.meetingClientEndMeeting, windowId: window.id });
    window.ipcSend(names.meetingClientEndMeeting, { skipConfirmation: true });
    // From here on the state can't change any more, and a new start for this meeting is queued
    // instead of focusing the old window.
    meetings.updateMeetingState(meetingId, MeetingWindowState.Leaving);
    this.closeSoon(window);
  }

  /**
   * Destroys the window after 5000 ms unless it closes earlier, which cancels the timer.
   */
  private closeSoon(window: AppWindow): void {
    this.subscriptions.add(
      timer(leavingLimitMs)
        .pipe(takeUntil(window.closed$))
        .subscribe(() => window.closeAndDestroy()),
    );
  }

  private updateToken(token: string): void {
    const { meetings, configuration } = this.context;
    this.logger.info('Updating auth token', {});
    for (const { meetingId, appWindow } of meetings.getAllMeetings()) {
      meetings.updateMeetingToken(meetingId, token);
      // Read once, so that the trust check and the origin the token is sent to belong to the same
      // address.
      const url = appWindow.getUrl();
      // A page that is still to come asks for the token.
      if (configuration.isTrusted(url))
        appWindow.ipcSendToOrigin(new URL(url).origin, names.AuthEvents.AuthTokenUpdated, { token });
      this.logger.info('Updated token for: ', { windowId: appWindow.id });
    }
  }

  private signOut(): Promise<void> {
    const { meetings } = this.context;
    this.logger.info('Logging out. Close all meeting windows.');
    this.isLogoutInProcess = true;
    // Loops over a copy of the list, so records that closed() deletes meanwhile don't disturb it.
    for (const window of meetings.getAllMetingWindows()) window.closeAndDestroy();
    meetings.clearAll();
    this.isLogoutInProcess = false;
    return clearMeetingCookies(this.logger);
  }

  /** A click on the dock icon brings the meetings back, in front of the main window. */
  private restoreOnActivation(): Subscription {
    const { meetings } = this.context;
    return shellEvents(app, 'activate')
      .pipe(
        filter(() => meetings.hasActiveMeetings()),
        switchMap(() => {
          // Waits until the main window has the focus, because meetings restored earlier could end
          // up behind it. Without a main window, or with a focused one, it goes on at once.
          const main = this.liveMainWindow;
          return !main || main.isFocused() ? of(undefined) : main.focus$.pipe(take(1));
        }),
        switchMap(() =>
          from(meetings.getAllMetingWindows()).pipe(
            concatMap((window, index) => timer(index === 0 ? 0 : restoreStepMs).pipe(map(() => window))),
          ),
        ),
        // Restoring any other would take it out of being maximized.
        filter((window) => window.isMinimized()),
      )
      .subscribe((window) => window.restore());
  }
}
