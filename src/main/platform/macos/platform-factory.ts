/*
 * Wires up the macOS platform: it describes the macOS parts in a `Flavour`, has `createServices`
 * build the container from it, and gives the container and a network listener to `MacOsPlatform`.
 * Some of the parts are made right here; the others are functions that `createServices` calls once
 * the context they need is ready.
 */
import type { ApplicationStartupOptions } from '#shared/startup/startup-options';
import { SystemNotificationStateService } from '../../desktop-state/notification-state-service';
import { logger } from '../../logging/logger';
import { NetworkListenerService } from '../../network/network-listener-service';
import { UpdateAvailabilityCheckerService } from '../../updates/update-availability-checker-service';
import { createServices, type Flavour } from '../create-services';
import type { StartupServices } from '../service-context';
import { MacAppWindow } from './mac-app-window';
import { MacOsAuthenticationService } from './macos-authentication-service';
import { MacOsLoginItemSettingsService } from './macos-login-item-settings-service';
import { MacOsMainWindowService } from './macos-main-window-service';
import { MacOsNotificationWindowService } from './macos-notification-window-service';
import { MacOsPlatform } from './macos-platform';
import { MacOsProtocolService } from './macos-protocol-service';
import { MacOsTaskbarIconService } from './macos-taskbar-icon-service';

/** Builds the macOS flavour. Starts nothing. */
export function platformFactory(
  applicationName: string,
  startupOptions: ApplicationStartupOptions,
  startupServices: StartupServices,
): MacOsPlatform {
  const { configurationService, displayService, fileStorageService } = startupServices;
  const flavour: Flavour<MacAppWindow> = {
    // Has the display service built in, so whoever opens a window passes only its options and, if
    // there is one, its earlier state.
    windowFactory: (options, initialState) => new MacAppWindow(displayService, options, initialState),
    loginItemSettingsService: new MacOsLoginItemSettingsService(fileStorageService, logger, configurationService),
    notificationStateService: new SystemNotificationStateService('[MacOsNotificationStateService]', logger),
    updateAvailabilityChecker: new UpdateAvailabilityCheckerService(),
    mainWindowService: (context) => new MacOsMainWindowService(context),
    protocolService: (context) => new MacOsProtocolService(context),
    notificationService: (context) => new MacOsNotificationWindowService(context),
    authenticationService: (context) => new MacOsAuthenticationService(context),
    // Takes just the main window's service from the context. The missed events are the same
    // instance that the container holds.
    taskbarIconService: ({ mainWindowService }, missedEvents) =>
      new MacOsTaskbarIconService(missedEvents, mainWindowService, logger),
  };

  const container = createServices(flavour, startupOptions, startupServices);
  // Made after the container, because it needs the main window's service from it. It isn't one of
  // the container's services, so the platform itself has to start and dispose it.
  const networkListenerService = new NetworkListenerService(logger, container.services.mainWindowService);
  return new MacOsPlatform(applicationName, container, networkListenerService);
}
