/*
 * Runs the application's life on macOS: start, dock activation, menu and quitting. Activations go
 * into a subject, and a pipeline set up at the start waits for the sign-in status before it
 * decides which window to show. A quit sets a flag, and the wait for `will-quit` is limited to a
 * minute, after which the exit is forced. The network listener is started and disposed here, next
 * to the services that the base class looks after.
 */
import { catchError, exhaustMap, filter, firstValueFrom, of, Subject, take, tap, timeout } from 'rxjs';
import { app, type MenuItem } from '#shell';
import type { AutolaunchParameters } from '../../login-item/login-item-settings-service-base';
import { getTroubleshootingMenuTemplate } from '../../menus/troubleshooting-menu';
import type { NetworkListenerService } from '../../network/network-listener-service';
import { handleExit } from '../../startup/exit';
import { logFailure } from '../../subscriptions/log-failure';
import { shellEvents } from '../../subscriptions/shell-events';
import { translationService } from '../../translation/translation-service';
import type { AppWindow } from '../../window/app-window';
import { Platform } from '../platform';
import type { PlatformServicesContainer } from '../platform-services-container';

const waitForWillQuitTimeoutMs = 60_000;

export class MacOsPlatform extends Platform {
  /**
   * Keeps nothing, despite its name: an activation is dropped when it comes before
   * `watchActivations` has subscribed, or while an earlier one still waits for the status.
   */
  private readonly activateQueue$ = new Subject<void>();

  constructor(
    applicationName: string,
    platformServices: PlatformServicesContainer,
    private readonly networkListenerService: NetworkListenerService,
  ) {
    super(applicationName, platformServices);
  }

  override initialize(): Promise<void> {
    // Whoever asks is told that the Office integration doesn't support this platform.
    this.services.ipcInvocationService.assignProcessorOnRequest('isOfficeIntegrationSupportsPlatform', () => of(false));
    // Ahead of `super.initialize`, so that an activation during the rest of the start is not lost.
    this.watchActivations();
    this.networkListenerService.initialize();
    return super.initialize();
  }

  protected override dispose(): Promise<void> {
    this.networkListenerService.dispose();
    return super.dispose();
  }

  protected override onBeforeQuit(): void {
    this.isQuitting = true;
  }

  protected override onAppActivate(): void {
    this.activateQueue$.next();
  }

  /** The dock icon stays, and a click on it makes a new window. */
  protected override onMainWindowDestroyed(): void {
    this.logger.info('The main window was destroyed');
  }

  protected override async waitForWillQuit(): Promise<void> {
    // After 60,000 ms without the event, `timeout` raises an error. The promise from `handleExit`
    // then takes the event's place, so this method waits for the forced exit instead.
    await firstValueFrom(
      shellEvents(app, 'will-quit').pipe(
        timeout(waitForWillQuitTimeoutMs),
        catchError((error) => {
          this.logger.error('will-quit did not fire in time. Forcing quit', error);
          // Whatever has held the quit would hold another.
          return handleExit({ isAppCrashing: false, cantRelaunch: false }, () => app.exit(0));
        }),
      ),
    );
  }

  protected getPlatformMenuOptions(mainWindow: AppWindow): MenuItem[] {
    const label = (key: Parameters<typeof translationService.translate>[0]) =>
      translationService.translate(key, { appName: this.applicationName });
    const { windowFactory, diagnosticWindowService } = this.services;
    const troubleshooting = [
      ...getTroubleshootingMenuTemplate(mainWindow, windowFactory),
      diagnosticWindowService.getDiagnosticMenuItem(),
    ];
    const submenu: MenuItem[] = [
      { role: 'close', label: label('CLOSE'), accelerator: 'Cmd+W' },
      { role: 'hide', label: label('HIDE_APP'), accelerator: 'Cmd+H' },
      { role: 'hideOthers', label: label('HIDE_OTHERS'), accelerator: 'Cmd+Alt+H' },
      { role: 'unhide', label: label('UNHIDE') },
      { type: 'separator' },
      { label: label('TROUBLESHOOTING'), submenu: troubleshooting },
      { role: 'quit', label: label('QUIT_APP'), accelerator: 'Cmd+Q' },
    ];
    return [{ label: this.applicationName, role: 'windowList', submenu }];
  }

  protected getPlatformAutolaunchParameters(): AutolaunchParameters {
    return {};
  }

  protected isLaunchedByOsOnStartup(): boolean {
    return this.services.loginItemSettingsService.getWasOpenedAtLogin();
  }

  /** Which window a click on the dock icon brings back is known only once the host has said who is signed in. */
  private watchActivations(): void {
    const { authenticationService, mainWindowService, taskbarIconService } = this.services;
    // `take(1)` completes this stream after one settled status. Without it, `exhaustMap` would
    // stay busy for as long as the status stream is open, and ignore every later click.
    const settledStatus$ = authenticationService.authenticationStatus$.pipe(
      filter((status) => status !== 'NotInitialized'),
      take(1),
    );
    // Three clicks while the status is still `NotInitialized` lead to one activation, as soon as
    // the status settles.
    this.activateQueue$
      .pipe(
        exhaustMap(() => settledStatus$),
        tap((status) => {
          // A main window that is gone is brought back even when the status is not
          // `Authenticated`.
          if (status === 'Authenticated' || mainWindowService.isWindowGone) mainWindowService.activateMainWindow();
          else this.showActiveWindow();
          taskbarIconService.stopIconAttention(true);
        }),
        logFailure(this.logger, 'activateQueue$ pipe error'),
      )
      .subscribe();
  }
}
