/*
 * Holds the application's services and runs their start and stop. The start has two stages: a
 * first group is started without waiting for it, then the stored language is read, and only after
 * that do the translations, the main window and the taskbar icon start. The popup and telemetry
 * subscribe in the first stage, but act only after a window is ready to be shown. Each step runs
 * in a guard that logs its failure, so one broken service doesn't stop the rest.
 */
import { delay, filter, firstValueFrom, race, type Subscription, switchMap, take, tap, timer } from 'rxjs';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import { storageKeys } from '#shared/storage/storage-keys';
import { app } from '#shell';
import type { AuthenticationService } from '../authentication/authentication-service';
import type { DesktopStateService } from '../desktop-state/desktop-state-service';
import { powerMonitorService } from '../desktop-state/power-monitor-service';
import type { EmbeddedWebContentsService } from '../embedded/embedded-web-contents-service';
import type { ExtensionManagerService } from '../extensions/extension-manager-service';
import type { ProtocolService } from '../links/protocol-service';
import { logger } from '../logging/logger';
import type { LoginItemSettingsServiceBase } from '../login-item/login-item-settings-service-base';
import type { IPCInvocationService } from '../office/ipc-invocation-service';
import type { NotificationWindowService } from '../popup/notification-window-service';
import { shortcutsService } from '../shortcuts/shortcuts-service';
import { logFailure } from '../subscriptions/log-failure';
import type { MissedEventsService } from '../taskbar/missed-events-service';
import type { TaskbarIconService } from '../taskbar/taskbar-icon-service';
import { translationService } from '../translation/translation-service';
import type { UpdateService } from '../updates/update-service';
import type { WindowCommandsHandlerService } from '../window/window-commands-handler-service';
import type { ServiceContext } from './service-context';

export interface PlatformServices extends ServiceContext {
  taskbarIconService: TaskbarIconService;
  notificationService: NotificationWindowService;
  authenticationService: AuthenticationService;
  embeddedWebContentsService: EmbeddedWebContentsService;
  updateService: UpdateService;
  ipcInvocationService: IPCInvocationService;
  protocolService: ProtocolService;
  missedEventsService: MissedEventsService;
  desktopStateService: DesktopStateService;
  windowCommandsHandlerService: WindowCommandsHandlerService;
  loginItemSettingsService: LoginItemSettingsServiceBase;
  extensionManagerService: ExtensionManagerService;
}

/** From the main window's load to its first screen, with room to spare. */
const firstScreenMs = 2000;

type Step = () => unknown;

/** The one place that says in which order the services start and stop. */
export class PlatformServicesContainer {
  private readonly logger = createPrefixedLogger('[PlatformServicesContainer]', logger);
  /**
   * Kept so that `dispose` can call off a popup that hasn't started yet.
   */
  private popupStart?: Subscription;

  constructor(readonly services: PlatformServices) {}

  /** Resolves once the main window's service has started. Never rejects. */
  async initialize(languages?: string[]): Promise<void> {
    const { services } = this;
    // Not awaited, so the main window doesn't wait for all of these to finish. Still, each step is
    // called, and runs up to its first await, before the language is read; so the popup and
    // telemetry are already listening when the main window's service starts.
    void this.runSideBySide('Failed to initialize', [
      () => logger.initialize(services.mainWindowService),
      () => shortcutsService.initialize(services.mainWindowService),
      () => services.extensionManagerService.initialize(),
      () => powerMonitorService.initialize(),
      () => services.authenticationService.initialize(),
      () => services.embeddedWebContentsService.initialize(),
      () => services.missedEventsService.initialize(),
      () => services.updateService.initialize(),
      () => services.ipcInvocationService.initialize(),
      () => services.protocolService.initialize(),
      () => services.diagnosticConfigurationService.initialize(),
      () => services.desktopStateService.initialize(),
      () => services.windowCommandsHandlerService.initialize(),
      () => services.internetConnectionStateService.initialize(),
      () => this.startPopupAfterMainWindow(),
      () => this.startTelemetryAfterMainWindow(),
      () => services.fileStorageService.initialize(),
    ]);
    // Awaited because the translations are given the result. A failed read gives `undefined`, and
    // the start goes on without it.
    const storedLanguage = await this.readStoredLanguage();
    // The translations are called first but not waited for; the three run side by side.
    await this.runSideBySide('Failed to initialize', [
      () => translationService.initialize(app.locale, storedLanguage, languages),
      () => services.mainWindowService.initialize(),
      () => services.taskbarIconService.initialize(),
    ]);
  }

  /** Resolves once the settings are written. The main window outlives this, and the logger outlives that. */
  dispose(): Promise<void> {
    const { services } = this;
    // The steps are called in this order, though none waits for the one before to finish. The
    // popup's pending start has to be called off before its service is disposed, or the timer
    // could start that service again afterwards.
    return this.runSideBySide('Failed to dispose', [
      () => powerMonitorService.dispose(),
      () => shortcutsService.dispose(),
      () => services.extensionManagerService.dispose(),
      () => services.authenticationService.dispose(),
      () => services.embeddedWebContentsService.dispose(),
      () => services.taskbarIconService.dispose(),
      () => this.popupStart?.unsubscribe(),
      () => services.notificationService.dispose(),
      () => services.ipcInvocationService.dispose(),
      () => services.missedEventsService.dispose(),
      () => services.updateService.dispose(),
      () => services.protocolService.dispose(),
      () => services.desktopStateService.dispose(),
      () => services.diagnosticConfigurationService.dispose(),
      () => services.diagnosticWindowService.dispose(),
      () => services.windowCommandsHandlerService.dispose(),
      () => services.internetConnectionStateService.dispose(),
      () => services.fileStorageService.dispose(),
    ]);
  }

  /**
   * Any earlier, it delays the main window's first screen, and leaves it white with some graphics adapters. But nothing
   * that the popup shows may be lost once the user is signed in.
   */
  private startPopupAfterMainWindow(): void {
    const { mainWindowService, notificationService } = this.services;
    // Lets through only the change to `Authenticated`, so no other status ends the wait below.
    const signedIn$ = mainWindowService.notification$.pipe(
      ofBusType(NotificationConstants.authenticationOnStateChange),
      filter(({ payload }) => payload === 'Authenticated'),
    );
    // The first `take(1)` keeps later windows from starting the popup again, the second does so
    // for later sign-ins. Counted from the moment the window is ready, a sign-in at 700 ms starts
    // the popup right then; without one it starts at 2000 ms.
    this.popupStart = mainWindowService
      .switchFromWindow((window) => window.readyToShow$)
      .pipe(
        take(1),
        switchMap(() => race(timer(firstScreenMs), signedIn$)),
        take(1),
        tap(() => notificationService.initialize()),
        logFailure(this.logger, 'mainWindow$ pipe error'),
      )
      .subscribe();
  }

  /** Loading the SDKs holds up this process, which serves the page its files. */
  private startTelemetryAfterMainWindow(): void {
    // Counts from the first window that is ready: if that is at 1500 ms, telemetry starts at 3500
    // ms. `take(1)` keeps a window made later from starting it again.
    this.services.mainWindowService
      .switchFromWindow((window) => window.readyToShow$)
      .pipe(take(1), delay(firstScreenMs))
      .subscribe(() => logger.startTelemetry());
  }

  /** No step waits for the one before, and one that fails doesn't keep the others from running. */
  private async runSideBySide(failure: string, steps: Step[]): Promise<void> {
    // `map` calls every step before anything is awaited. As `attempt` turns a failure into
    // `undefined`, `Promise.all` doesn't reject early but waits for all of them.
    await Promise.all(steps.map((step) => this.attempt(failure, step)));
  }

  private async attempt(failure: string, step: Step): Promise<unknown> {
    try {
      // The `await` matters: returning the bare promise would let a rejection slip past this
      // `catch`.
      return await step();
    } catch (error) {
      this.logger.error(failure, error);
      return undefined;
    }
  }

  private async readStoredLanguage(): Promise<string | undefined> {
    // `firstValueFrom` rejects when the stream ends without a value; `attempt` logs that and gives
    // `undefined`.
    const language = await this.attempt('Stored language processing pipe error', () =>
      firstValueFrom(this.services.fileStorageService.getObject(storageKeys.language)),
    );
    // Anything stored that isn't a string counts as no language.
    return typeof language === 'string' ? language : undefined;
  }
}
