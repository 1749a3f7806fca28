import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import type { ApplicationStartupOptions } from '#shared/startup/startup-options';
import { DesktopStateService } from '../../desktop-state/desktop-state-service';
import { EmbeddedWebContentsService } from '../../embedded/embedded-web-contents-service';
import { ExtensionManagerService } from '../../extensions/extension-manager-service';
import { logger } from '../../logging/logger';
import { MissedEventsService } from '../../taskbar/missed-events-service';
import type { AppWindowFactory } from '../../window/app-window';
import { WindowCommandsHandlerService } from '../../window/window-commands-handler-service';
import type { ExecutionEnvironment } from '../../window/window-parameters';
import { PlatformServicesContainer, type StartupServices } from '../platform-services-container';
import { TrayTooltipService } from './tray-tooltip-service';
import { WindowsAppWindow } from './windows-app-window';
import { WindowsAuthenticationService } from './windows-authentication-service';
import { WindowsLoginItemSettingsService } from './windows-login-item-settings-service';
import { WindowsMainWindowService } from './windows-main-window-service';
import { WindowsNotificationStateService } from './windows-notification-state-service';
import { WindowsNotificationWindowService } from './windows-notification-window-service';
import { WindowsPlatform } from './windows-platform';
import { WindowsProtocolService } from './windows-protocol-service';
import { WindowsRegistryService } from './windows-registry-service';
import { WindowsTaskbarIconService } from './windows-taskbar-icon-service';

/** Builds the Windows flavour, which also runs on Linux. Starts nothing. */
export function platformFactory(
  applicationName: string,
  startupOptions: ApplicationStartupOptions,
  startupServices: StartupServices,
): WindowsPlatform {
  const { configurationService, displayService, fileStorageService } = startupServices;

  const environment: ExecutionEnvironment = 'Non-VDI';
  createPrefixedLogger('[WindowsPlatformFactory]', logger).info(`ExecutionEnvironment: ${environment}`);
  const windowFactory: AppWindowFactory<WindowsAppWindow> = (options, initialState) =>
    new WindowsAppWindow(displayService, environment, options, initialState);

  const loginItemSettingsService = new WindowsLoginItemSettingsService(
    fileStorageService,
    logger,
    configurationService,
  );
  const mainWindowService = new WindowsMainWindowService(
    startupOptions,
    windowFactory,
    fileStorageService,
    loginItemSettingsService,
  );
  const missedEventsService = new MissedEventsService(mainWindowService);
  const protocolService = new WindowsProtocolService(
    startupOptions.rawArguments,
    mainWindowService,
    configurationService,
    new WindowsRegistryService(),
    logger,
  );

  const container = new PlatformServicesContainer({
    ...startupServices,
    mainWindowService,
    missedEventsService,
    taskbarIconService: new WindowsTaskbarIconService(missedEventsService, mainWindowService, logger),
    notificationService: new WindowsNotificationWindowService(
      windowFactory,
      startupOptions,
      configurationService,
      displayService,
      mainWindowService,
      logger,
    ),
    authenticationService: new WindowsAuthenticationService(
      windowFactory,
      mainWindowService,
      configurationService,
      logger,
      startupOptions.openDevToolsFor.authentication,
      startupOptions.accessCode,
      startupOptions.codeVerifier,
    ),
    protocolService,
    extensionManagerService: new ExtensionManagerService(protocolService),
    embeddedWebContentsService: new EmbeddedWebContentsService(
      mainWindowService,
      fileStorageService,
      logger,
      startupOptions.openDevToolsFor.embedded,
    ),
    desktopStateService: new DesktopStateService(mainWindowService, new WindowsNotificationStateService(logger)),
    windowCommandsHandlerService: new WindowCommandsHandlerService(),
    loginItemSettingsService,
  });
  const trayTooltipService = new TrayTooltipService(missedEventsService, applicationName);
  return new WindowsPlatform(applicationName, windowFactory, container, trayTooltipService, startupOptions);
}
