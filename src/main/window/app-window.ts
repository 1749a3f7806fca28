import {
  BehaviorSubject,
  concatMap,
  debounceTime,
  distinctUntilChanged,
  EMPTY,
  filter,
  map,
  merge,
  type Observable,
  Subject,
  Subscription,
  scan,
  share,
  switchMap,
  take,
  tap,
} from 'rxjs';
import { withoutQuery } from '#shared/addresses/without-query';
import type { AppWindowState, PushArguments, PushChannel } from '#shared/channels/types';
import { createPrefixedLogger, type Logger } from '#shared/logging/prefixed-logger';
import { takeOne } from '#shared/streams/take-one';
import { deepEqual } from '#shared/values/deep-equal';
import {
  type ContextMenuRequest,
  type EventMap,
  type EventSource,
  type MenuItem,
  type Page,
  type PageEvents,
  type PageId,
  type Rectangle,
  type ShellEvent,
  type ShellWindow,
  session,
  type WindowEvents,
  windows,
} from '#shell';
import type { DisplayService } from '../display/display-service';
import { openExternal } from '../links/external-links';
import { logger } from '../logging/logger';
import { hasTrackingWindow, trackWindow, untrackWindow } from '../logging/window-registry';
import { getContextMenuOptions } from '../menus/context-menu';
import { channels } from '../messaging/channels';
import { grantRights } from '../messaging/sender-rights';
import { logFailure } from '../subscriptions/log-failure';
import { shellEvents } from '../subscriptions/shell-events';
import { applyExtraHeaders, type ExtraHeader } from './extra-headers';
import { AppWindowLabels, type AppWindowOptions, type ExecutionEnvironment } from './window-parameters';
import { fallbackPosition, getInitialWindowParameters } from './window-placement';

/** `event` is the shell's event object; when the event carries values, the list of that object and the values. */
export interface AppWindowEvent<Values extends unknown[] = []> {
  event: Values extends [] ? ShellEvent : [ShellEvent, ...Values];
  sender: AppWindow;
}

/** The only way to make a window: the platform knows which kind it needs. */
export type AppWindowFactory<Window extends AppWindow = AppWindow> = (
  options: AppWindowOptions,
  initialState?: AppWindowState,
) => Window;

/** A window manager changes a window in several steps. */
const settlingMs = 100;

/** A native window and its page. Its streams are live from `open` until `dispose`. */
export abstract class AppWindow {
  readonly label: string;
  protected readonly logger: Logger;
  protected readonly window: ShellWindow;
  protected readonly subscriptions = new Subscription();
  private readonly initialized$ = new BehaviorSubject(false);
  private readonly fullScreenRequests = new Subject<{ fullscreen: boolean; done(): void }>();

  readonly resize$ = this.getWindowEvent$('resize');
  readonly move$ = this.getWindowEvent$('move');
  readonly hide$ = this.getWindowEvent$('hide');
  readonly show$ = this.getWindowEvent$('show');
  readonly restore$ = this.getWindowEvent$('restore');
  readonly maximize$ = this.getWindowEvent$('maximize');
  readonly unmaximize$ = this.getWindowEvent$('unmaximize');
  readonly minimize$ = this.getWindowEvent$('minimize');
  readonly close$ = this.getWindowEvent$('close');
  readonly closed$ = this.getWindowEvent$('closed');
  readonly focus$ = this.getWindowEvent$('focus');
  readonly blur$ = this.getWindowEvent$('blur');
  readonly readyToShow$ = this.getWindowEvent$('ready-to-show');
  readonly devtoolsOpened$ = this.getPageEvent$('devtools-opened');
  readonly contextMenu$ = this.getPageEvent$('context-menu');
  readonly willNavigate$ = this.getPageEvent$('will-navigate');
  readonly willRedirect$ = this.getPageEvent$('will-redirect');
  readonly didNavigate$ = this.getPageEvent$('did-navigate');
  readonly didAppear$ = this.getPageEvent$('did-appear');
  readonly didFinishLoad$ = this.getPageEvent$('did-finish-load');
  readonly didFailLoad$ = this.getPageEvent$('did-fail-load');
  readonly willAttachWebView$ = this.getPageEvent$('will-attach-webview');
  readonly didAttachWebView$ = this.getPageEvent$('did-attach-webview');
  readonly renderProcessGone$ = this.getPageEvent$('render-process-gone');

  protected abstract readonly enterFullScreen$: Observable<unknown>;
  protected abstract readonly leaveFullScreen$: Observable<unknown>;

  constructor(
    private readonly displayService: DisplayService,
    protected readonly options: AppWindowOptions,
    private readonly initialState?: AppWindowState,
  ) {
    this.label = options.label ?? AppWindowLabels.Unknown;
    this.logger = createPrefixedLogger(`[AppWindow] ${this.label}`, logger);
    this.window = windows.create(getInitialWindowParameters(displayService, options, initialState));
    if (options.rights) grantRights(this.window.page, options.rights);
    channels.watch(this.window.page);
    this.setNewWindowHandler((url) => {
      if (url !== this.getUrl()) this.openOutside(url);
    });
    this.subscriptions.add(
      this.fullScreenRequests
        .pipe(concatMap(({ fullscreen, done }) => this.switchFullScreen(fullscreen).then(done)))
        .subscribe(),
    );
  }

  /** Brings the window to the front of all applications and focuses it. */
  abstract showOnTop(): void;
  abstract setAppId(appId: string): void;
  abstract getExecutionEnvironment(): ExecutionEnvironment;

  // Life cycle

  /** The page's id. Window commands use another, that of the native window. */
  get id(): PageId {
    return this.window.page.id;
  }

  get initialized(): boolean {
    return this.initialized$.value;
  }

  get isDestroyed(): boolean {
    return this.window.destroyed;
  }

  /**
   * Loads the window's page, once: a further call does nothing, even after a failed load.
   * @param extraHeaders Also go with every later request of all windows, until another opening brings its own.
   */
  async open(url: string, openDevTools = false, extraHeaders?: readonly ExtraHeader[]): Promise<void> {
    const loggableUrl = withoutQuery(url);
    if (this.initialized) return this.logger.debug('Already initialized', { url: loggableUrl });

    this.logger.debug('Loading url', { openDevTools, url: loggableUrl, extraHeadersLength: extraHeaders?.length });
    const loaded = this.window.page.load(url, { headers: applyExtraHeaders(extraHeaders, this.logger) });
    if (openDevTools) this.openDevTools();
    this.initialized$.next(true);
    this.subscriptions.add(
      merge(this.restore$, this.show$)
        .pipe(debounceTime(settlingMs), logFailure(this.logger, 'restore/show pipe error'))
        .subscribe(() => this.ensureWindowVisible()),
    );

    try {
      await loaded;
    } catch (error) {
      if (!this.isDestroyed) this.logger.error('URL load error', error);
      throw error;
    }
    trackWindow(this.window.page, loggableUrl, this.label, logger);
    this.logger.debug('Url loaded');
  }

  /** The first showing. @param rememberWindowState A window that was last in the background stays there. */
  startup(rememberWindowState: boolean): void {
    const { minimized, inTray, hidden } = (rememberWindowState && this.initialState) || {};
    if (minimized && inTray) this.window.skipTaskbar(true);
    else if (minimized || !hidden) this.showInactive();
    if (minimized) this.minimize();
  }

  dispose(): void {
    if (this.release()) this.closeAndDestroy();
  }

  /** Like `dispose`, but the page hears `beforeunload` before it goes. The shell doesn't wait long for it. */
  disposeGently(): void {
    if (this.release()) this.close();
  }

  closeAndDestroy(): void {
    this.logger.debug('close and destroy window');
    this.window.close();
    this.window.destroy();
  }

  /** @returns False when there is nothing to end. */
  private release(): boolean {
    const { initialized, isDestroyed } = this;
    this.logger.debug('dispose', { initialized, isDestroyed });
    if (!initialized) return false;

    // Also of a window that is gone: some of them listen to the session, which all windows share.
    this.subscriptions.unsubscribe();
    if (isDestroyed) return false;

    this.initialized$.next(false);
    this.initialized$.complete();
    untrackWindow(this.window.page.pid, 'disposed', logger);
    this.window.page.removeAllListeners();
    this.window.removeAllListeners();
    this.window.hide();
    return true;
  }

  // State

  /** The state after each change, once the window has settled. Replays nothing. */
  get windowState$(): Observable<AppWindowState> {
    return this.initialized$.pipe(
      takeOne(Boolean),
      switchMap(() =>
        this.windowStateChangedInternal$.pipe(
          scan((state, change) => ({ ...state, ...change }), this.getWindowState()),
        ),
      ),
      debounceTime(settlingMs),
      tap((state) =>
        this.logger.info('state changed', { ...state, size: `${state.size}`, position: `${state.position}` }),
      ),
      logFailure(this.logger, 'windowState$ pipe error'),
      share(),
    );
  }

  getWindowState(): AppWindowState {
    const { maximized, minimized } = this.window;
    return { isFullscreen: false, maximized, minimized, size: this.getSize(), position: this.getPosition() };
  }

  protected get windowStateChangedInternal$(): Observable<Partial<AppWindowState>> {
    return merge(
      this.maximize$.pipe(map(() => ({ maximized: true }))),
      this.unmaximize$.pipe(map(() => ({ maximized: false }))),
      this.minimize$.pipe(map(() => ({ minimized: true }))),
      merge(this.show$, this.restore$, this.focus$).pipe(map(() => ({ minimized: false }))),
      merge(this.move$, this.resize$.pipe(filter(() => !this.isMinimized()))).pipe(
        map(() => ({ size: this.getSize(), position: this.getPosition() })),
        distinctUntilChanged((before, now) => deepEqual(before, now)),
      ),
    );
  }

  // Page

  getUrl(): string {
    return this.window.page.url;
  }

  /** Loads another address into a window that is open. */
  loadUrl(url: string): void {
    const { page } = this.window;
    page.load(url).then(
      () => hasTrackingWindow(page.pid) || trackWindow(page, url, this.label, logger),
      (error) => this.logger.error('URL load error', error),
    );
  }

  /** Unless its value is wanted the script answers 0, so that a value that can't be copied does no harm. */
  executeScript(code: string, shouldReturnValue = false): Promise<unknown> {
    return this.window.page.run(shouldReturnValue ? code : `${code};0`);
  }

  ipcSend<Channel extends PushChannel>(channel: Channel, ...args: PushArguments<Channel>): void {
    if (!this.isDestroyed) channels.push(this.window.page, channel, ...args);
  }

  /** For secrets: only a document of that origin gets it, even if the page leaves meanwhile. */
  ipcSendToOrigin<Channel extends PushChannel>(
    origin: string,
    channel: Channel,
    ...args: PushArguments<Channel>
  ): void {
    if (!this.isDestroyed) this.window.page.sendToOrigin(origin, channel, ...args);
  }

  /** All windows share one session, so this clears the cookies of all. */
  clearCookies(): Promise<void> {
    return session.cookies.clear();
  }

  openDevTools(): void {
    this.window.page.openTools();
  }

  /** @param page What the items act on; it may be a page that is embedded in this window's. */
  popupContextMenu(
    params: ContextMenuRequest,
    misspellingCorrections?: readonly string[],
    page: Page = this.window.page,
  ): void {
    const items = getContextMenuOptions(params, page, misspellingCorrections);
    if (items.length > 0) this.window.popupMenu(items);
  }

  /** No page ever gets a new window; the handler gets the address that it wanted to open. */
  setNewWindowHandler(handler: (url: string) => void): void {
    this.window.page.onNewWindow(handler);
  }

  /** The page stays; where it wants to go opens outside the application, on a user's action. It may still reload. */
  preventInWindowRedirects(): void {
    this.subscriptions.add(
      this.willNavigate$.subscribe(({ event: [event, url] }) => {
        if (url === this.getUrl()) return;
        event.preventDefault();
        if (this.takeUserAction()) this.openOutside(url);
      }),
    );
  }

  /** Whether the user stands behind what the page is about to open outside. True once for each click or key. */
  takeUserAction(): boolean {
    return this.window.page.takeUserAction({ orOpening: true });
  }

  private openOutside(url: string): void {
    openExternal(url).catch((error) =>
      this.logger.error('Failed to open external url', { errorMessage: error?.message ?? error }),
    );
  }

  // Geometry and full screen

  /** Never below the minimum size. */
  setSize(width: number, height: number): void {
    this.window.setSize(width, height);
  }

  ensureWindowVisible(): void {
    if (this.isDestroyed) return;
    const display = this.displayService.getWindowDisplay(this);
    if (this.displayService.windowVisibleOnDisplay(display, this)) return;
    this.setPosition(fallbackPosition.x, fallbackPosition.y);
  }

  /** Requests to enter and to leave are carried out one after another. */
  enterFullScreen(): Promise<void> {
    return new Promise((done) => this.fullScreenRequests.next({ fullscreen: true, done }));
  }

  exitFullScreen(): Promise<void> {
    return new Promise((done) => this.fullScreenRequests.next({ fullscreen: false, done }));
  }

  private switchFullScreen(fullscreen: boolean): Promise<unknown> {
    if (this.isDestroyed || this.isFullScreen() === fullscreen) return Promise.resolve();
    return new Promise((resolve) => {
      merge(fullscreen ? this.enterFullScreen$ : this.leaveFullScreen$, this.closed$)
        .pipe(take(1))
        .subscribe(resolve);
      this.window.fullScreen(fullscreen);
    });
  }

  // The native window

  showAndFocus(): void {
    if (this.isVisible()) this.window.focus();
    else this.window.show();
  }

  showInactive(): void {
    this.window.showInactive();
  }

  /** For what the user must see, but hasn't gone to: a window in sight stays where it is, and no other loses the focus. */
  bringIntoSight(): void {
    if (!this.isVisible() || this.isMinimized()) this.showInactive();
  }

  readonly isVisible = () => this.window.visible;
  readonly isFocused = () => this.window.focused;
  readonly isMinimized = () => this.window.minimized;
  readonly isMaximized = () => this.window.maximized;
  readonly isFullScreen = () => this.window.isFullScreen;

  readonly showOnAllScreen = () => this.window.show();
  readonly hide = () => this.window.hide();
  readonly focus = () => this.window.focus();
  readonly blur = () => this.window.blur();
  readonly minimize = () => this.window.minimize();
  readonly restore = () => this.window.restore();
  readonly maximize = () => this.window.maximize();
  readonly unmaximize = () => this.window.unmaximize();
  readonly moveTop = () => this.window.moveTop();
  readonly center = () => this.window.center();
  /** A subscriber of `close$` may refuse. */
  readonly close = () => this.window.close();

  readonly getSize = () => this.window.getSize();
  readonly getPosition = () => this.window.getPosition();
  readonly getBounds = () => this.window.getBounds();
  readonly getNormalBounds = () => this.window.getNormalBounds();
  readonly setPosition = (x: number, y: number) => this.window.setPosition(x, y);
  readonly setBounds = (bounds: Partial<Rectangle>) => this.window.setBounds(bounds);
  readonly setContentSize = (width: number, height: number) => this.window.setContentSize(width, height);
  readonly setMinimumSize = (width: number, height: number) => this.window.setMinimumSize(width, height);
  readonly setMinimizable = (minimizable: boolean) => this.window.allow({ minimizable });
  readonly setAlwaysOnTop = (flag: boolean, level?: string) => this.window.alwaysOnTop(flag, level);
  readonly enableResize = () => this.window.allow({ minimizable: true, maximizable: true, resizable: true });
  readonly disableResize = () => this.window.allow({ minimizable: false, maximizable: false, resizable: false });
  readonly setFullScreenable = (fullScreenable: boolean) => this.window.allow({ fullScreenable });
  readonly setVisibleOnAllWorkspaces = (visible: boolean) => this.window.onAllWorkspaces(visible);
  readonly setWindowButtonVisibility = (visible: boolean) => this.window.showTitleBarButtons(visible);
  readonly setIgnoreMouseEvents: ShellWindow['ignoreMouse'] = (...args) => this.window.ignoreMouse(...args);

  /** A menu of the window's own, of which only the accelerators can be used. */
  readonly setHiddenMenu = (menu: readonly MenuItem[]) => this.window.setMenu(menu);
  readonly disableMenu = () => this.window.setMenu(undefined);

  // Events

  protected getWindowEvent$<Name extends keyof WindowEvents>(name: Name) {
    return this.eventsWhileOpen<WindowEvents, Name>(() => this.window, name);
  }

  protected getPageEvent$<Name extends keyof PageEvents>(name: Name) {
    return this.eventsWhileOpen<PageEvents, Name>(() => this.window.page, name);
  }

  private eventsWhileOpen<Events extends EventMap<Events>, Name extends keyof Events & string>(
    source: () => EventSource<Events>,
    name: Name,
  ): Observable<AppWindowEvent<Events[Name]>> {
    return this.initialized$.pipe(
      switchMap((isOpen) => (isOpen ? shellEvents(source(), name) : EMPTY)),
      map((emission) => {
        const event = (emission.length > 1 ? emission : emission[0]) as AppWindowEvent<Events[Name]>['event'];
        return { event, sender: this };
      }),
      share(),
    );
  }
}
