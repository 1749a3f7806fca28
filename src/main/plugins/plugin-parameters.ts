/*
 * Gathers the services and helpers that plugins may use into one plain object. The type of a
 * plugin's parameters is derived from what the function returns, so a property added there reaches
 * every initialize() without a second declaration.
 */
import { app } from '#shell';
import { systemInfoService } from '../desktop-state/system-info-service';
import { openExternal, registerAllowedUrls } from '../links/external-links';
import { logger } from '../logging/logger';
import { getPreloadPath, getShellAppPath } from '../paths/application-paths';
import type { PlatformServices } from '../platform/platform-services-container';
import { translationService } from '../translation/translation-service';
import { getApplicationStartupUrl } from '../window/url-helper';

/**
 * Some entries get another name on the way, such as notificationService, which plugins see as
 * notificationWindowService. The session id and the platform are read once during this call, while
 * the functions are passed on uncalled.
 */
export function createPluginParameters(services: PlatformServices) {
  return {
    translationService,
    systemInfoService,
    getPreloadPath,
    shellService: { openExternal, registerAllowedUrls },
    appInsightsSessionId: logger.getSessionId(),
    startupOptions: services.startupOptions,
    fileStorageService: services.fileStorageService,
    mainWindowService: services.mainWindowService,
    notificationWindowService: services.notificationService,
    windowFactory: services.windowFactory,
    getStartupUrl: getApplicationStartupUrl,
    platform: app.platform,
    loggerService: logger,
    displayService: services.displayService,
    protocolService: services.protocolService,
    authenticationService: services.authenticationService,
    configurationService: services.configurationService,
    getAppPath: getShellAppPath,
  };
}

/** All that a plugin gets of the main process. */
export type PluginInitializationParameters = ReturnType<typeof createPluginParameters>;

export interface MainProcessPlugin {
  /** Once, after all services have started. */
  initialize(parameters: PluginInitializationParameters): void;
  /**
   * A plugin whose cleanup takes time returns a promise for it; the others return nothing.
   */
  dispose(): void | Promise<void>;
}
