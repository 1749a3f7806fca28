import { app } from '#shell';
import { LoginItemSettingsServiceBase } from '../../login-item/login-item-settings-service-base';

export class WindowsLoginItemSettingsService extends LoginItemSettingsServiceBase {
  /** The user can disable the item in the system's settings, which leaves `openAtLogin` as it was. */
  protected getOpenAtLoginItem(): boolean {
    const { openAtLogin, launchItems } = app.loginItem();
    this.logger.debug('login item settings', { openAtLogin, launchItems: JSON.stringify(launchItems) });
    const { productName } = this.configurationService.core.productInformation;
    const item = launchItems.find(({ name }) => name === productName);
    if (!item) this.logger.debug('login item settings launch items not exists', openAtLogin);
    return item?.enabled ?? openAtLogin;
  }
}
