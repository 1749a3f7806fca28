import { StartupArgumentNames } from '#shared/startup/startup-options';
import { app } from '#shell';
import type { AutolaunchParameters } from '../../login-item/login-item-settings-service-base';
import { Platform } from '../platform';

export class WindowsPlatform extends Platform {
  override initialize(): Promise<void> {
    app.setAppId(this.applicationName);
    return super.initialize();
  }

  protected getPlatformAutolaunchParameters(openAtLogin: boolean): AutolaunchParameters {
    return openAtLogin ? { args: [`--${StartupArgumentNames.AutoLaunchedOnStartup}`] } : {};
  }

  protected isLaunchedByOsOnStartup(): boolean {
    return this.startupOptions.autoLaunchedOnStartup;
  }
}
