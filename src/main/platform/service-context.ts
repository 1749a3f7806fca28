/*
 * Declares what the services of a platform are built from, in two stages. StartupServices exist
 * before the platform is chosen; ServiceContext adds the options, the logger and the window
 * services, and is handed to the factories of a platform's own services.
 */
import type { ApplicationStartupOptions } from '#shared/startup/startup-options';
import type { ConfigurationService } from '../deployment/configuration-service';
import type { DiagnosticConfigurationService } from '../diagnostics/diagnostic-configuration-service';
import type { DiagnosticWindowService } from '../diagnostics/diagnostic-window-service';
import type { DisplayService } from '../display/display-service';
import type { MainProcessLoggerService } from '../logging/logger';
import type { InternetConnectionStateService } from '../network/internet-connection-state-service';
import type { FileStorageService } from '../storage/file-storage-service';
import type { AppWindow, AppWindowFactory } from '../window/app-window';
import type { MainWindowService } from '../window/main-window-service';

/** The services that are the same on every platform, made before it. */
export interface StartupServices {
  configurationService: ConfigurationService;
  displayService: DisplayService;
  fileStorageService: FileStorageService;
  diagnosticConfigurationService: DiagnosticConfigurationService;
  internetConnectionStateService: InternetConnectionStateService;
}

/** What a service is made from. Each takes what it needs. */
export interface ServiceContext<Window extends AppWindow = AppWindow> extends StartupServices {
  startupOptions: ApplicationStartupOptions;
  logger: MainProcessLoggerService;
  /**
   * The type parameter ties this factory to the main window service below: both deal in the same
   * window class, so a platform's services can use its own window's members without a cast.
   */
  windowFactory: AppWindowFactory<Window>;
  mainWindowService: MainWindowService<Window>;
  diagnosticWindowService: DiagnosticWindowService;
}
