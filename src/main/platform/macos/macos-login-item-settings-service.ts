/*
 * Asks the system, through the shell's `app`, whether the application opens at login, and logs the
 * answer.
 */
import { app } from '#shell';
import { LoginItemSettingsServiceBase } from '../../login-item/login-item-settings-service-base';

export class MacOsLoginItemSettingsService extends LoginItemSettingsServiceBase {
  protected getOpenAtLoginItem(): boolean {
    const { openAtLogin } = app.loginItem();
    this.logger.debug('open at login value obtained', openAtLogin);
    return openAtLogin;
  }
}
