/*
 * Assembles the Windows platform from its own services and the shared ones. The registry service
 * is made first, since the detection of the execution environment reads from it, and the result
 * goes into each window. The flavour then tells createServices() which implementations to use, and
 * the finished container goes to WindowsPlatform along with the tooltip service and the registry.
 * The caller has to initialize the platform afterwards.
 */
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import type { ApplicationStartupOptions } from '#shared/startup/startup-options';
import { SystemNotificationStateService } from '../../desktop-state/notification-state-service';
import { logger } from '../../logging/logger';
import { WindowsRegistryService } from '../../registry/windows-registry-service';
import { detectExecutionEnvironment } from '../../virtual-desktop/execution-environment';
import { createServices, type Flavour } from '../create-services';
import type { StartupServices } from '../service-context';
import { TrayTooltipService } from './tray-tooltip-service';
import { WindowsAppWindow } from './windows-app-window';
import { WindowsAuthenticationService } from './windows-authentication-service';
import { WindowsLoginItemSettingsService } from './windows-login-item-settings-service';
import { WindowsMainWindowService } from './windows-main-window-service';
import { WindowsNotificationWindowService } from './windows-notification-window-service';
import { WindowsPlatform } from './windows-platform';
import { WindowsProtocolService } from './windows-protocol-service';
import { WindowsTaskbarIconService } from './windows-taskbar-icon-service';
import { WindowsUpdateAvailabilityChecker } from './windows-update-availability-checker';

/** Builds the Windows flavour, which also runs on Linux. Starts nothing. */
export async function platformFactory(
  applicationName: string,
  startupOptions: ApplicationStartupOptions,
  startupServices: StartupServices,
): Promise<WindowsPlatform> {
  const { configurationService, displayService, fileStorageService } = startupServices;

  const registry = new WindowsRegistryService();
  // Awaited before the flavour is made, because windowFactory is synchronous and needs the
  // finished value for each window.
  const environment = await detectExecutionEnvironment(registry);
  createPrefixedLogger('[WindowsPlatformFactory]', logger).info(`ExecutionEnvironment: ${environment}`);
  // Some entries are finished objects, as they need only what exists by now. Those written as
  // functions depend on the context, such as the main window service, and can be made only once
  // createServices() has it.
  const flavour: Flavour<WindowsAppWindow> = {
    windowFactory: (options, initialState) =>
      new WindowsAppWindow(displayService, environment, options, registry, initialState),
    loginItemSettingsService: new WindowsLoginItemSettingsService(fileStorageService, logger, configurationService),
    notificationStateService: new SystemNotificationStateService('[WindowsNotificationStateService]', logger),
    updateAvailabilityChecker: new WindowsUpdateAvailabilityChecker(registry),
    mainWindowService: (context) => new WindowsMainWindowService(context),
    protocolService: (context) => new WindowsProtocolService(context, registry),
    notificationService: (context) => new WindowsNotificationWindowService(context),
    authenticationService: (context) => new WindowsAuthenticationService(context),
    taskbarIconService: ({ mainWindowService }, missedEvents) =>
      new WindowsTaskbarIconService(missedEvents, mainWindowService, logger),
  };

  const container = createServices(flavour, startupOptions, startupServices);
  // Has to follow createServices(): the missed events service it listens to comes from the
  // container.
  const trayTooltipService = new TrayTooltipService(container.services.missedEventsService, applicationName);
  return new WindowsPlatform(applicationName, container, trayTooltipService, registry);
}
