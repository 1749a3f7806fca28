/*
 * Binds the application to the parts of Windows around it: the tray icon, the login item, the
 * Office integration and the application id. The tray exists only while running in the background
 * is allowed, and the tooltip service is told of each tray made or destroyed. Starting sets up
 * these parts before the base initializes, and disposing takes them down before the base does.
 */
import { join } from 'node:path';
import { StartupArgumentNames } from '#shared/startup/startup-options';
import { app, desktop, type MenuItem, type Tray } from '#shell';
import type { AutolaunchParameters } from '../../login-item/login-item-settings-service-base';
import { getTroubleshootingMenuTemplate } from '../../menus/troubleshooting-menu';
import { createOfficeIntegration } from '../../office/create-office-integration';
import type { OfficeIntegrationIPCInvocationService } from '../../office/office-integration-ipc-invocation-service';
import { getShellAppPath } from '../../paths/application-paths';
import type { WindowsRegistryService } from '../../registry/windows-registry-service';
import { translationService } from '../../translation/translation-service';
import type { AppWindow } from '../../window/app-window';
import { Platform } from '../platform';
import type { PlatformServicesContainer } from '../platform-services-container';
import type { TrayTooltipService } from './tray-tooltip-service';

export class WindowsPlatform extends Platform {
  /** There while the application may run in the background. */
  private tray?: Tray;
  private readonly officeIntegration: OfficeIntegrationIPCInvocationService;

  constructor(
    applicationName: string,
    platformServices: PlatformServicesContainer,
    private readonly trayTooltipService: TrayTooltipService,
    registryService: WindowsRegistryService,
  ) {
    super(applicationName, platformServices);
    const outlook = this.services.configurationService.getPluginConfiguration('outlook');
    // Has to follow the base constructor, which provides the services.
    this.officeIntegration = createOfficeIntegration(outlook, registryService, this.services);
  }

  override initialize(): Promise<void> {
    app.setAppId(this.applicationName);
    this.officeIntegration.initialize();
    this.trayTooltipService.initialize();
    // Menu labels are translated when the tray is created, so a new language needs a new tray.
    // Without a tray there is nothing to do, as the next one is created in the language then in
    // force.
    translationService.languageChanged$.subscribe(() => {
      if (!this.tray) return;
      this.destroyTray();
      this.createTray();
    });
    return super.initialize();
  }

  protected override dispose(): Promise<void> {
    this.officeIntegration.dispose();
    // Comes before the tooltip service is disposed, because destroyTray still calls that service.
    this.destroyTray();
    this.trayTooltipService.dispose();
    return super.dispose();
  }

  protected override runInBackgroundChange(runInBackground: boolean): void {
    super.runInBackgroundChange(runInBackground);
    // Being told the same value twice is harmless: destroyTray copes with a missing tray, and a
    // second tray is not created over an existing one, whose reference would be lost.
    if (!runInBackground) this.destroyTray();
    else if (!this.tray) this.createTray();
  }

  /** Never shown; it is there for its accelerators. */
  protected getPlatformMenuOptions(mainWindow: AppWindow): MenuItem[] {
    const { windowFactory, diagnosticWindowService } = this.services;
    const submenu = [
      ...getTroubleshootingMenuTemplate(mainWindow, windowFactory),
      diagnosticWindowService.getDiagnosticMenuItem(),
    ];
    return [{ label: 'Troubleshooting', visible: false, submenu }];
  }

  protected getPlatformAutolaunchParameters(openAtLogin: boolean): AutolaunchParameters {
    // With the setting off, the login item gets no arguments at all.
    return openAtLogin ? { args: [`--${StartupArgumentNames.AutoLaunchedOnStartup}`] } : {};
  }

  protected isLaunchedByOsOnStartup(): boolean {
    return this.services.startupOptions.autoLaunchedOnStartup;
  }

  private createTray(): void {
    const params = { appName: this.applicationName };
    this.tray = desktop.createTray(join(getShellAppPath(), 'assets/images/tray-icon.png'), this.applicationName);
    this.tray.on('click', () => this.showActiveWindow());
    this.tray.setMenu([
      { label: translationService.translate('OPEN_APP', params), action: () => this.showActiveWindow() },
      { label: translationService.translate('CLOSE_APP', params), action: () => this.quitFromTray() },
    ]);
    // The tooltip service has to follow each replacement, or it would go on writing to a destroyed
    // tray.
    this.trayTooltipService.setTray(this.tray);
  }

  private destroyTray(): void {
    // Listeners go first, so that no click reaches a tray that is being destroyed. Without a tray
    // the whole chain is skipped.
    this.tray?.removeAllListeners().destroy();
    this.tray = undefined;
    this.trayTooltipService.setTray(undefined);
  }

  private async quitFromTray(): Promise<void> {
    this.logger.info('Quit triggered by tray menu "Quit" click');
    // Nothing below runs until consent is given; if the promise rejects, the application is not
    // marked as quitting and no quit is triggered.
    await this.quitNotice.consent();
    this.isQuitting = true;
    this.triggerQuit();
  }
}
