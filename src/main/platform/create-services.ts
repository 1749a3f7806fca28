/*
 * Puts together the application's services, with the parts that differ between systems supplied by
 * a `Flavour`. The objects are built in order of dependency: a base context, the main window's
 * service from that, a fuller context that includes it, and then the services that take this
 * context or the main window's service. The result is one container, which also carries the
 * context's own entries. A service that others need is made once and passed on, so they work on
 * the same instance.
 */
import type { ApplicationStartupOptions } from '#shared/startup/startup-options';
import type { AuthenticationService } from '../authentication/authentication-service';
import { DesktopStateService, type NotificationStateService } from '../desktop-state/desktop-state-service';
import { DiagnosticWindowService } from '../diagnostics/diagnostic-window-service';
import { EmbeddedWebContentsService } from '../embedded/embedded-web-contents-service';
import { ExtensionManagerService } from '../extensions/extension-manager-service';
import type { ProtocolService } from '../links/protocol-service';
import { logger } from '../logging/logger';
import type { LoginItemSettingsServiceBase } from '../login-item/login-item-settings-service-base';
import { IPCInvocationService } from '../office/ipc-invocation-service';
import type { NotificationWindowService } from '../popup/notification-window-service';
import { MissedEventsService } from '../taskbar/missed-events-service';
import type { TaskbarIconService } from '../taskbar/taskbar-icon-service';
import type { UpdateAvailabilityCheckerService } from '../updates/update-availability-checker-service';
import { UpdateService } from '../updates/update-service';
import type { AppWindow, AppWindowFactory } from '../window/app-window';
import type { MainWindowContext, MainWindowService } from '../window/main-window-service';
import { WindowCommandsHandlerService } from '../window/window-commands-handler-service';
import { PlatformServicesContainer } from './platform-services-container';
import type { ServiceContext, StartupServices } from './service-context';

/** What differs between Windows and macOS. */
export interface Flavour<Window extends AppWindow> {
  windowFactory: AppWindowFactory<Window>;
  loginItemSettingsService: LoginItemSettingsServiceBase;
  /**
   * Handed to `DesktopStateService` alone, as the next one is to `UpdateService`.
   */
  notificationStateService: NotificationStateService;
  updateAvailabilityChecker: UpdateAvailabilityCheckerService;
  /**
   * From here on the members are functions, since what they need is made only inside
   * `createServices`. This one is called first, with a context that has no main window service
   * yet.
   */
  mainWindowService(context: MainWindowContext<Window>): MainWindowService<Window>;
  protocolService(context: ServiceContext<Window>): ProtocolService;
  notificationService(context: ServiceContext<Window>): NotificationWindowService;
  authenticationService(context: ServiceContext<Window>): AuthenticationService;
  taskbarIconService(context: ServiceContext<Window>, missedEvents: MissedEventsService): TaskbarIconService;
}

/** Makes the services of either flavour. Starts nothing. */
export function createServices<Window extends AppWindow>(
  flavour: Flavour<Window>,
  startupOptions: ApplicationStartupOptions,
  startupServices: StartupServices,
): PlatformServicesContainer {
  const { windowFactory, loginItemSettingsService } = flavour;
  // The later entries win over any of the same name in `startupServices`.
  const base = { ...startupServices, startupOptions, logger, windowFactory, loginItemSettingsService };
  const mainWindowService = flavour.mainWindowService(base);
  // `DiagnosticWindowService` gets the base, because the full context is only being made here.
  const context = { ...base, mainWindowService, diagnosticWindowService: new DiagnosticWindowService(base) };
  // The container initializes and disposes the same instance that the taskbar icon is given.
  const missedEventsService = new MissedEventsService(mainWindowService);
  // Made ahead of the container because the extension manager needs this same instance.
  const protocolService = flavour.protocolService(context);

  return new PlatformServicesContainer({
    ...context,
    missedEventsService,
    protocolService,
    taskbarIconService: flavour.taskbarIconService(context, missedEventsService),
    notificationService: flavour.notificationService(context),
    authenticationService: flavour.authenticationService(context),
    updateService: new UpdateService(context, flavour.updateAvailabilityChecker),
    ipcInvocationService: new IPCInvocationService(mainWindowService),
    extensionManagerService: new ExtensionManagerService(protocolService),
    embeddedWebContentsService: new EmbeddedWebContentsService(
      mainWindowService,
      context.fileStorageService,
      logger,
      startupOptions.openDevToolsFor.embedded,
    ),
    desktopStateService: new DesktopStateService(mainWindowService, flavour.notificationStateService),
    windowCommandsHandlerService: new WindowCommandsHandlerService(),
  });
}
