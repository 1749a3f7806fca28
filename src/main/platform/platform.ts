/*
 * Runs the application from start to end: initialize() attaches listeners and starts services and
 * plugins, startupWindow() shows the first window, and quit() takes everything down. Requests to
 * end come from a closed or destroyed window, the shell's 'before-quit' or an update, and they
 * meet in quitSequence, so that one teardown runs. isQuitting is a separate flag: while it is
 * false, closes and the first 'before-quit' are cancelled to leave time for asynchronous work.
 * Actions on a window go through withActiveWindow(), which picks the authentication window or the
 * main one.
 */
import { filter, firstValueFrom, type Observable, of, type Subscription, startWith, switchMap, take, tap } from 'rxjs';
import { platformShowActiveWindow, runInBackgroundChange, runOnStartupChange } from '#shared/channels/names';
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import { storageKeys } from '#shared/storage/storage-keys';
import { app, desktop, type MenuItem } from '#shell';
import { logger } from '../logging/logger';
import type { AutolaunchParameters } from '../login-item/login-item-settings-service-base';
import { getInputMenuTemplate } from '../menus/edit-menu';
import { channels } from '../messaging/channels';
import { pluginInitializers } from '../plugins/plugin-initializers';
import { createPluginParameters } from '../plugins/plugin-parameters';
import { logFailure } from '../subscriptions/log-failure';
import { listenEvent, listenEventOnce } from '../subscriptions/shell-events';
import { disposeAllSubscriptions } from '../subscriptions/subscription-registry';
import { translationService } from '../translation/translation-service';
import type { InstallAction } from '../updates/update-service';
import type { AppWindow, AppWindowEvent } from '../window/app-window';
import type { PlatformServices, PlatformServicesContainer } from './platform-services-container';
import { QuitNotice } from './quit-notice';

/** The running application: starts the services, shows the first window, and decides what ends it and how. */
export abstract class Platform {
  protected readonly logger = createPrefixedLogger('[Platform]', logger);
  protected readonly services: PlatformServices;
  /**
   * False until runInBackgroundChange() is told otherwise, so a close before that leads to a quit
   * and not into the background.
   */
  protected runInBackground = false;
  /** Once set, nothing holds the main window's closing. */
  protected isQuitting = false;
  protected readonly quitNotice: QuitNotice;
  private quitSequence?: Promise<void>;
  private updateTrigger?: Subscription;

  constructor(
    protected readonly applicationName: string,
    private readonly platformServices: PlatformServicesContainer,
  ) {
    this.services = platformServices.services;
    this.quitNotice = new QuitNotice(this.services.mainWindowService);
  }

  /** The entries before the Edit menu. */
  protected abstract getPlatformMenuOptions(mainWindow: AppWindow): MenuItem[];
  protected abstract getPlatformAutolaunchParameters(openAtLogin: boolean): AutolaunchParameters;
  protected abstract isLaunchedByOsOnStartup(): boolean;

  /** Never rejects. */
  async initialize(): Promise<void> {
    // The listeners are attached before the first await, so that a quit, a close or an update
    // during the services' start finds its handler.
    this.initShellParts();
    this.watchMainWindow();
    this.quitNotice.initialize();
    this.initializeApplicationMenu();
    this.watchUpdateTrigger();
    await this.platformServices.initialize(this.services.startupOptions.languages);
    // One try spans the whole loop: a plugin that throws is logged and those after it stay
    // uninitialized, yet the start goes on.
    try {
      const parameters = createPluginParameters(this.services);
      for (const plugin of pluginInitializers) plugin.initialize(parameters);
    } catch (error) {
      this.logger.error('Services initialization failed', error);
    }
    this.logger.debug('Services initialized');
  }

  /** Started by the user, the window shows. Started by the system or the updater, it is as it was left. */
  async startupWindow(): Promise<void> {
    const { fileStorageService } = this.services;
    const launchedByOsOnStartup = this.isLaunchedByOsOnStartup();
    // With defaultValue, an empty storage stream gives undefined. Without it, firstValueFrom would
    // reject and no window would start.
    const marker = await firstValueFrom(fileStorageService.getItem(storageKeys.launchedByUpdater), {
      defaultValue: undefined,
    });
    const launchedByUpdater = marker === 'true';
    this.logger.debug('starting up window', { launchedByUpdater, launchedByOsOnStartup });
    this.withActiveWindow((window) => window.startup(launchedByUpdater || launchedByOsOnStartup), 'startup');
    // The marker counts for one start. Left in place, it would make the user's next start look
    // like one by the updater. It is removed whatever its value, though only 'true' counts.
    if (marker !== undefined) fileStorageService.removeItem(storageKeys.launchedByUpdater);
    this.keepSignInInSight();
  }

  showActiveWindow(): void {
    this.withActiveWindow((window) => window.showAndFocus(), 'showAndFocus');
  }

  protected triggerQuit(): void {
    this.logger.debug('Quit initiated by regular trigger');
    // An update reported from here on can't begin a second sequence. The other way round, an
    // install that came first has set quitSequence, and ??= keeps it.
    this.updateTrigger?.unsubscribe();
    this.quitSequence ??= this.quit();
  }

  /**
   * Called in the synchronous part of quit(), before quitSequence is assigned, so an
   * implementation must not call triggerQuit().
   */
  protected onBeforeQuit?(): void;
  /** A click on the dock icon. */
  protected onAppActivate?(): void;
  /** After an update's install has begun to quit. */
  protected waitForWillQuit?(): Promise<void>;

  protected async dispose(): Promise<void> {
    // Side by side, and the settings are written whatever a plugin does.
    const plugins = pluginInitializers.map(async (plugin) => plugin.dispose());
    // The async arrow above turns even a synchronous throw into a rejection, which allSettled
    // collects. All plugins are disposed, also those that initialize() didn't reach. If the
    // services' dispose() rejects, so does this method, and quit() catches it.
    const [outcomes] = await Promise.all([Promise.allSettled(plugins), this.platformServices.dispose()]);
    for (const outcome of outcomes) {
      if (outcome.status === 'rejected') this.logger.error('Failed to dispose a plugin', outcome.reason);
    }
  }

  protected onMainWindowClose({ event }: AppWindowEvent): void {
    const { isQuitting, runInBackground } = this;
    this.logger.debug('onMainWindowClose', { isQuitting, runInBackground });
    // Three outcomes: with isQuitting true, the window closes. With runInBackground true, the
    // close is cancelled and the window goes to the background. With both false, it is cancelled
    // too, and the quit follows once consent() resolves; a user who declines leaves that promise
    // pending and the application running.
    if (isQuitting) return;
    event.preventDefault();
    if (runInBackground) this.services.mainWindowService.runInBackground();
    else void this.quitNotice.consent().then(() => this.triggerQuit());
  }

  /** A hidden window would otherwise keep the application, and its lock, alive out of sight. */
  protected onMainWindowDestroyed(): void {
    this.triggerQuit();
  }

  protected runInBackgroundChange(runInBackground: boolean): void {
    this.runInBackground = runInBackground;
  }

  private runOnStartupChange(openAtLogin: boolean): void {
    this.services.loginItemSettingsService
      .setRunOnStartup(openAtLogin, this.getPlatformAutolaunchParameters(openAtLogin))
      .catch((error) => this.logger.error('Failed to change the login item', error));
  }

  private initShellParts(): void {
    channels.on(runInBackgroundChange, (_event, flag) => this.runInBackgroundChange(flag));
    channels.on(runOnStartupChange, (_event, flag) => this.runOnStartupChange(flag));
    channels.event(platformShowActiveWindow).subscribe(() => this.showActiveWindow());
    listenEvent(app, 'activate', () => this.onAppActivate?.());
    listenEvent(app, 'child-process-gone', (_event, details) => this.logger.error('child process gone', details));
    // Quitting doesn't wait for promises, so the first request is cancelled and the teardown
    // started in its place. The app.quit() at its end is let through.
    listenEventOnce(app, 'before-quit', (event) => {
      this.logger.debug("'before-quit' event", { isQuitting: this.isQuitting });
      if (this.isQuitting) return;
      event.preventDefault();
      this.triggerQuit();
    });
  }

  private watchMainWindow(): void {
    const { mainWindowService } = this.services;
    mainWindowService
      .switchFromWindow((window) => window.close$)
      .pipe(logFailure(this.logger, 'switchFromWindow close$ pipe error'))
      .subscribe((close) => {
        this.logger.debug('closing main window');
        this.onMainWindowClose(close);
      });
    mainWindowService.switchFromWindow((window) => window.closed$).subscribe(() => this.onMainWindowDestroyed());
  }

  /** In the background, nobody would notice that no call can ring. */
  private keepSignInInSight(): void {
    this.services.authenticationService.authenticationStatus$
      .pipe(filter((status) => status === 'NotAuthenticated'))
      .subscribe(() => this.withActiveWindow((window) => window.bringIntoSight(), 'bringIntoSight'));
  }

  /** Of a regular quit and an install, the first wins. */
  private watchUpdateTrigger(): void {
    this.updateTrigger = this.services.updateService.updateTriggered$
      .pipe(take(1), logFailure(this.logger, 'updateTriggered$ pipe error'))
      .subscribe((install) => {
        this.logger.debug('Quit initiated by update trigger');
        // Set before the teardown here, while a regular quit sets it near the end: closes pass
        // from the moment the install is chosen.
        this.isQuitting = true;
        this.quitSequence = this.quit(install);
      });
  }

  private initializeApplicationMenu(): void {
    translationService.languageChanged$
      .pipe(
        startWith(undefined),
        switchMap(() => this.services.mainWindowService.switchFromWindow((window) => of(window))),
        tap((mainWindow) => desktop.setApplicationMenu(this.getAppMenuOptions(mainWindow))),
        logFailure(this.logger, 'languageChanged$ pipe error'),
      )
      .subscribe();
  }

  private getAppMenuOptions(mainWindow: AppWindow): MenuItem[] {
    // Translated on each call, so building the menu again after a change of language is enough to
    // renew the label.
    const editMenu = { label: translationService.translate('EDIT'), submenu: getInputMenuTemplate() };
    return [...this.getPlatformMenuOptions(mainWindow), editMenu];
  }

  /** Plain asynchronous code, since it ends every stream half-way. Whatever fails, the application ends. */
  private async quit(install?: InstallAction): Promise<void> {
    const { mainWindowService } = this.services;
    this.logger.info('Platform.quit called');
    // Whoever starts the application from now on waits for its end, and becomes the next run.
    app.removeAllListeners('second-instance');
    this.onBeforeQuit?.();
    try {
      // The window's last change may still be waiting to be stored.
      mainWindowService.updateWindowState();
      await this.quitNotice.give();
      await this.dispose();
    } catch (error) {
      this.logger.error('Quit sequence failed', error);
    }
    // A try of its own, so that the streams end even if a step above failed. It comes after
    // give(), which learns through a stream that the host is done.
    try {
      this.logger.debug('Subscriptions disposed', { result: disposeAllSubscriptions() });
    } catch (error) {
      this.logger.error('Quit sequence failed', error);
    }
    // From here neither a close nor 'before-quit' is cancelled, so this must be set before the
    // window goes and the application quits.
    this.isQuitting = true;
    mainWindowService.dispose();
    // Array elements are evaluated from left to right, so waitForWillQuit() is called before
    // install() starts. Without the hook, the element is undefined and counts as done. app.quit()
    // isn't called on this path.
    if (install) await Promise.all([this.waitForWillQuit?.(), install()]);
    else app.quit();
  }

  private get activeWindow$(): Observable<AppWindow> {
    const { authenticationService, mainWindowService } = this.services;
    return authenticationService.authenticating$.pipe(
      switchMap((authenticating) =>
        authenticating ? authenticationService.authWindow$ : mainWindowService.mainWindow$,
      ),
    );
  }

  private withActiveWindow(windowAction: (window: AppWindow) => void, actionName: string): void {
    // take(1) runs the action once, on the first window to come; if there is none yet, it waits.
    // An action that throws inside tap ends in the error handler below and doesn't reach the
    // caller.
    this.activeWindow$
      .pipe(
        take(1),
        tap((window) => {
          if (!window.isDestroyed) return windowAction(window);
          this.logger.info('Attempt to execute action with destroyed window', { actionName, label: window.label });
        }),
      )
      .subscribe({
        error: ({ message, stack }: Error) =>
          this.logger.error('withActiveWindow pipe error', { actionName, errorMessage: message, stack }),
      });
  }
}
