import {
  catchError,
  debounceTime,
  distinctUntilChanged,
  firstValueFrom,
  forkJoin,
  map,
  merge,
  mergeWith,
  type Observable,
  of,
  ReplaySubject,
  scan,
  share,
  shareReplay,
  startWith,
  switchMap,
  take,
  tap,
} from 'rxjs';
import { appResetNotifications } from '#shared/channels/missed-events';
import { hostPageLeft, WindowEvents } from '#shared/channels/names';
import { NotificationConstants, windowOpeningNotifications } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import { type RingingCall, ringingAfter } from '#shared/channels/ringing-calls';
import type {
  AppNotification,
  AppWindowState,
  BusType,
  PayloadArgument,
  PushArguments,
  PushChannel,
} from '#shared/channels/types';
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import type { ApplicationStartupOptions } from '#shared/startup/startup-options';
import { storageKeys } from '#shared/storage/storage-keys';
import { filterDefined } from '#shared/streams/filter-defined';
import { app, windows } from '#shell';
import { logger } from '../logging/logger';
import type { LoginItemSettingsServiceBase } from '../login-item/login-item-settings-service-base';
import { channels } from '../messaging/channels';
import { getHostIndexPath } from '../paths/application-paths';
import { failWith, handleExit } from '../startup/exit';
import { argumentsOfNextRun } from '../startup/next-run';
import type { FileStorageService } from '../storage/file-storage-service';
import { logFailure } from '../subscriptions/log-failure';
import type { AppWindow, AppWindowFactory } from './app-window';
import { parseStoredWindowState } from './stored-window-state';
import { getApplicationStartupUrl } from './url-helper';
import { AppWindowLabels, type AppWindowOptions } from './window-parameters';

const stateStoringDelayMs = 300;
const reloadsPerMinute = 2;

export interface MainWindowContext<Window extends AppWindow> {
  startupOptions: ApplicationStartupOptions;
  windowFactory: AppWindowFactory<Window>;
  fileStorageService: FileStorageService;
  loginItemSettingsService: LoginItemSettingsServiceBase;
}

/** Owns the main window, and the main process's end of the app notification bus. */
export abstract class MainWindowService<Window extends AppWindow = AppWindow> {
  protected readonly logger = createPrefixedLogger('[MainWindowService]', logger);
  private mainWindow?: Window;
  private pageLossTimes: number[] = [];
  private readonly windowCreated = new ReplaySubject<void>(1);

  /** On macOS a window that was destroyed can get a successor. */
  private readonly eachWindow$ = this.windowCreated.pipe(
    map(() => this.mainWindow),
    filterDefined(),
  );

  /** The main window once, as soon as there is one. */
  readonly mainWindow$: Observable<Window> = this.eachWindow$.pipe(take(1));

  /** Every bus record that any window sends, and a reset in the name of a host page that has left. Replays nothing. */
  readonly notification$: Observable<AppNotification> = channels.stream(NotificationConstants.appNotification).pipe(
    map(([notification]) => notification),
    mergeWith(channels.event(hostPageLeft).pipe(map(() => ({ type: appResetNotifications })))),
    share(),
  );

  /** The calls that ring, the newest last. Replays. */
  readonly ringingCalls$: Observable<RingingCall[]> = this.notification$.pipe(
    scan(ringingAfter, []),
    startWith([]),
    distinctUntilChanged(),
    shareReplay({ bufferSize: 1, refCount: true }),
  );

  constructor(private readonly context: MainWindowContext<Window>) {}

  protected abstract get initialWindowParameters(): AppWindowOptions;
  protected abstract minimizeMainWindowInternal(window: Window): void;

  /** Runs the action at once when there is a main window, and else as soon as there is. */
  async withMainWindow<Result>(action: (window: Window) => Result): Promise<Awaited<Result>> {
    return await firstValueFrom(this.mainWindow$.pipe(map((window) => action(window))));
  }

  switchFromWindow<Value>(switcher: (window: Window) => Observable<Value>): Observable<Value> {
    return this.eachWindow$.pipe(switchMap((window) => switcher(window)));
  }

  initialize(): void {
    this.createMainWindow();

    this.observe(
      'switchFromWindow hostPageLeft',
      this.switchFromWindow((window) => merge(window.didNavigate$, window.renderProcessGone$)),
      () => channels.emit(hostPageLeft),
    );
    this.observe(
      'Notification',
      this.notification$.pipe(
        ofBusType(...windowOpeningNotifications),
        switchMap(() => this.mainWindow$),
      ),
      (window) => window.showOnTop(),
    );
    // Only there can the user hang up.
    this.observe(
      'Answered call',
      this.notification$.pipe(
        ofBusType(NotificationConstants.answerCall),
        switchMap(() => this.mainWindow$),
      ),
      (window) => {
        // A meeting in full screen covers every window, until another has the focus.
        if (windows.focused()?.isFullScreen) window.showAndFocus();
        else window.bringIntoSight();
      },
    );
    this.observe(
      'switchFromWindow devtoolsOpened$',
      this.switchFromWindow((window) => window.devtoolsOpened$),
      ({ sender }) => {
        sender.focus();
        setImmediate(sender.focus);
      },
    );
    this.observe(
      'switchFromWindow contextMenu$',
      this.switchFromWindow((window) => window.contextMenu$),
      ({ event: [event, params], sender }) => {
        event.preventDefault();
        sender.popupContextMenu(params, params.misspelledWord ? params.dictionarySuggestions : []);
      },
    );
    this.observe(
      'switchFromWindow windowState$',
      this.switchFromWindow((window) => window.windowState$).pipe(debounceTime(stateStoringDelayMs)),
      () => this.updateWindowState(),
    );
    this.observe(
      'switchFromWindow renderProcessGone$',
      this.switchFromWindow((window) => window.renderProcessGone$),
      ({ event: [, { reason }] }) => this.onPageLost(reason),
    );
    this.observe(
      `Notification "${NotificationConstants.restartWithDiagnostics}"`,
      this.notification$.pipe(ofBusType(NotificationConstants.restartWithDiagnostics), take(1)),
      () => this.restartWithVerboseLogs(),
    );
  }

  /** The page announces the application's end to its plugins while it unloads. */
  dispose(): void {
    this.mainWindow?.disposeGently();
  }

  notify<Type extends BusType>(type: Type, ...[payload]: PayloadArgument<Type>): void {
    this.publish({ type, payload });
  }

  /** Passes a record of another window on to the host's bus. */
  publish(record: AppNotification): void {
    this.ipcSend(NotificationConstants.appNotification, record);
  }

  ipcSend<Channel extends PushChannel>(channel: Channel, ...args: PushArguments<Channel>): void {
    void this.withMainWindow((window) => window.ipcSend(channel, ...args));
  }

  get isWindowGone(): boolean {
    return this.mainWindow?.isDestroyed ?? false;
  }

  /** Brings the window back, as a new one from the stored state if it is gone. */
  activateMainWindow(): void {
    if (this.isWindowGone) {
      this.mainWindow?.dispose();
      this.mainWindow = undefined;
      this.createMainWindow();
    }
    void this.withMainWindow((window) => window.showAndFocus());
  }

  /** Loads the host page anew from its start address. */
  reload(): void {
    // Asked anew: the page would otherwise undo what the user has chosen since the start.
    this.observe('Reloading', this.context.loginItemSettingsService.getRunOnStartup(), (runOnStartup) =>
      this.mainWindow?.loadUrl(getApplicationStartupUrl(getHostIndexPath(), this.context.startupOptions, runOnStartup)),
    );
  }

  runInBackground(): void {
    void this.withMainWindow((window) => this.minimizeMainWindowInternal(window));
  }

  /** Stores the window's state and tells its page. A maximized window keeps the place and size it will return to. */
  updateWindowState(): void {
    const window = this.mainWindow;
    if (!window || window.isDestroyed) return;
    const { x, y, width, height } = window.getNormalBounds();
    const state: AppWindowState = { ...window.getWindowState(), size: [width, height], position: [x, y] };
    window.ipcSend(WindowEvents.StateChanged, state);
    this.context.fileStorageService.setObject(storageKeys.mainWindowState, state);
  }

  /** A failure, also of the reaction, is logged under the name and ends only this stream. */
  protected observe<Value>(name: string, stream: Observable<Value>, reaction: (value: Value) => void): void {
    stream.pipe(tap(reaction), logFailure(this.logger, `${name} pipe error`)).subscribe();
  }

  /** The arguments travel as a list: no command interpreter reads them, and no file holds them. */
  private restartWithVerboseLogs(): void {
    app.relaunch({ args: [...argumentsOfNextRun(app.commandLine.slice(1)), '--enable-logging', '--v=1'] });
    app.quit();
  }

  /** The page draws the window's title bar too: without it the user couldn't even close the window. */
  private onPageLost(reason: string): void {
    const now = performance.now();
    this.pageLossTimes = [...this.pageLossTimes.filter((time) => now - time < 60_000), now];
    const willReload = this.pageLossTimes.length <= reloadsPerMinute;
    this.logger.error("The main window's page process is gone", { reason, willReload });

    if (willReload) {
      this.reload();
      return;
    }
    void this.context.fileStorageService
      .dispose()
      .then(() =>
        handleExit(
          { isAppCrashing: true, cantRelaunch: true, errorType: 'render-process-gone', errorMessage: reason },
          () =>
            void failWith(
              `${app.name} has ended, as its window keeps crashing.\nThe details are in ${app.folder('logs')}`,
            ),
        ),
      );
  }

  private createMainWindow(): void {
    forkJoin({
      state: this.context.fileStorageService.getObject(storageKeys.mainWindowState).pipe(map(parseStoredWindowState)),
      runOnStartup: this.context.loginItemSettingsService.getRunOnStartup(),
    })
      .pipe(
        catchError((error) => {
          this.logger.error('Setting initial state pipe error', error);
          return of({ state: undefined, runOnStartup: false });
        }),
      )
      .subscribe(({ state, runOnStartup }) => this.openMainWindow(state, runOnStartup));
  }

  private openMainWindow(state: AppWindowState | undefined, runOnStartup: boolean): void {
    this.logger.info('[Stored State] Creating main window start', { state, runOnStartup });
    const url = getApplicationStartupUrl(getHostIndexPath(), this.context.startupOptions, runOnStartup);
    const window = this.context.windowFactory(
      { ...this.initialWindowParameters, label: AppWindowLabels.Main, webRtcRedirectionEnvironments: ['Citrix'] },
      state,
    );
    this.logger.info('[Stored State] Main window created', { isVisible: window.isVisible() });
    window.preventInWindowRedirects();
    window.open(url, this.context.startupOptions.openDevToolsFor.main).catch(({ message }: Error) => {
      if (window.initialized && !window.isDestroyed) {
        console.error(
          `The main window's page could not be loaded (${message}). Build or install the application again.`,
        );
      }
    });
    this.mainWindow = window;
    this.windowCreated.next();
  }
}
