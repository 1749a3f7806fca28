/*
 * Adapts the common application window to Windows, where a window can lose its taskbar button and
 * live on behind a tray icon. Two replaying subjects hold that state: one follows the calls of
 * setSkipTaskbar, the other is set by windowClosedToTray and cleared once the window is back in
 * sight. The tray flag is part of the window state, so it is reported on change and taken up again
 * from the initial state.
 */
import { BehaviorSubject, map, merge, type Observable, skip } from 'rxjs';
import type { AppWindowState } from '#shared/channels/types';
import { app, desktop } from '#shell';
import type { DisplayService } from '../../display/display-service';
import type { WindowsRegistryService } from '../../registry/windows-registry-service';
import { initializeSDK } from '../../virtual-desktop/redirection-kits';
import { AppWindow } from '../../window/app-window';
import type { ExtraHeader } from '../../window/extra-headers';
import type { AppWindowOptions, ExecutionEnvironment } from '../../window/window-parameters';
import { logDictionaryEvents, setSpellCheckerLanguages } from './spellchecker';

export class WindowsAppWindow extends AppWindow {
  /**
   * Maximizing counts as entering full screen here, and unmaximizing as leaving it.
   */
  protected readonly enterFullScreen$ = this.maximize$;
  protected readonly leaveFullScreen$ = this.unmaximize$;
  private readonly hasTaskbarIcon = new BehaviorSubject(true);
  private readonly inTray: BehaviorSubject<boolean>;

  /** Whether the window has its taskbar button. Replays. */
  readonly hasTaskbarIcon$ = this.hasTaskbarIcon.asObservable();

  constructor(
    displayService: DisplayService,
    private readonly executionEnvironment: ExecutionEnvironment,
    options: AppWindowOptions,
    registryService: WindowsRegistryService,
    initialState?: AppWindowState,
  ) {
    super(displayService, options, initialState);
    // While it is still hidden, so that it never shows at the other size. The shell keeps this through minimizing.
    if (initialState?.maximized) this.maximize();

    // Set only after the base constructor has returned, so getWindowState and the state stream
    // would throw if they were used during it.
    this.inTray = new BehaviorSubject(initialState?.inTray ?? false);
    this.subscriptions.add(
      merge(this.show$, this.restore$, this.focus$).subscribe(() => {
        // Showing a window that is still minimized does not bring it back into sight, so the flag
        // then stays as it is.
        if (!this.isMinimized()) this.inTray.next(false);
      }),
    );
    if (options.webRtcRedirectionEnvironments?.includes(executionEnvironment)) {
      // After every load: a new document has lost the kit.
      this.subscriptions.add(
        this.didFinishLoad$.subscribe(() => void initializeSDK(executionEnvironment, this, registryService)),
      );
    }
    this.subscriptions.add(() => {
      this.hasTaskbarIcon.complete();
      this.inTray.complete();
    });
  }

  override async open(url: string, openDevTools?: boolean, extraHeaders?: readonly ExtraHeader[]): Promise<void> {
    this.logger.debug('Open start', {
      isVirtualizationEnvironment: this.executionEnvironment !== 'Non-VDI',
      webRtcRedirectionEnvironmentsOption: this.options.webRtcRedirectionEnvironments,
    });
    // Read before the base call, after which the window may already count as initialized. If that
    // call rejects, the spell checker is not set up.
    const isFirstOpening = !this.initialized;
    await super.open(url, openDevTools, extraHeaders);
    if (!isFirstOpening) return;
    this.subscriptions.add(logDictionaryEvents());
    setSpellCheckerLanguages();
  }

  /** A window that stays in the background has a button for as long as no tray icon leads to it. */
  override startup(rememberWindowState: boolean): void {
    super.startup(rememberWindowState);
    if (this.isVisible() || !this.isMinimized() || desktop.hasTray) return;
    // A hidden window has no taskbar button, so it is shown without being activated and then
    // minimized at once, which leaves just the button.
    this.showInactive();
    this.minimize();
    this.setSkipTaskbar(false);
  }

  override getWindowState(): AppWindowState {
    return { ...super.getWindowState(), inTray: this.inTray.value };
  }

  protected override get windowStateChangedInternal$(): Observable<Partial<AppWindowState>> {
    // The subject replays its present value to a new subscriber; skipping that one leaves only
    // later settings to report.
    return merge(
      super.windowStateChangedInternal$,
      this.inTray.pipe(
        skip(1),
        map((inTray) => ({ inTray })),
      ),
    );
  }

  override showAndFocus(): void {
    super.showAndFocus();
    this.setSkipTaskbar(false);
  }

  override showInactive(): void {
    super.showInactive();
    if (this.options.alwaysOnTop) this.moveTop();
  }

  /** Windows lets no application take the foreground, except for a window that is always on top. */
  showOnTop(): void {
    this.setAlwaysOnTop(true);
    this.showAndFocus();
    this.setAlwaysOnTop(false);
    app.focus();
    this.focus();
  }

  setAppId(appId: string): void {
    this.window.setAppId(appId);
  }

  getExecutionEnvironment(): ExecutionEnvironment {
    return this.executionEnvironment;
  }

  startWindowFrameFlashing(): void {
    // Flashing needs a button to be seen on, so one is brought back first. Stopping does not take
    // it away again.
    this.setSkipTaskbar(false);
    this.window.flash(true);
  }

  stopWindowFrameFlashing(): void {
    this.window.flash(false);
  }

  /** @param image A data address; none removes the overlay. */
  setOverlayIcon(image: string | undefined): void {
    this.window.overlayIcon(image, 'New notification');
  }

  windowClosedToTray(): void {
    this.inTray.next(true);
  }

  setSkipTaskbar(skip: boolean): void {
    this.window.skipTaskbar(skip);
    // Published after the shell call, so that a subscriber who decorates the button finds it
    // there. Equal values are published again; subscribers filter them if they care.
    this.hasTaskbarIcon.next(!skip);
  }
}
