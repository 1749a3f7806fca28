/*
 * Gives typed access to the entries of the loaded deployment. Every lookup goes through
 * getDeployment, so the deployment must be loaded before an instance is made.
 */
import type {
  BuiltInConfiguration,
  BuiltInConfigurationFiles,
  ConfigurationName,
  CoreConfiguration,
  NotificationsConfiguration,
} from '#shared/configuration/entries';
import { getDeployment } from './deployment';

export class ConfigurationService {
  readonly core: CoreConfiguration;
  readonly notifications: NotificationsConfiguration;

  constructor(customNotificationTimeout?: number) {
    const { core, plugin } = this.getConfiguration('notifications-window');
    this.core = core;
    // A copy, so the custom time-out stays with this instance. Only a missing time-out falls back
    // to the entry's: 0 is kept.
    this.notifications = {
      ...plugin,
      textNotificationTimeout: customNotificationTimeout ?? plugin.textNotificationTimeout,
    };
  }

  getConfiguration<Name extends ConfigurationName>(name: Name): BuiltInConfigurationFiles[Name] {
    const files = getDeployment().builtInConfigurationFiles;
    // Asks for own members only, since a name such as "toString" would otherwise find what every
    // object inherits.
    if (!Object.hasOwn(files, name)) throw new Error(`There is no configuration entry "${name}"`);
    return files[name];
  }

  getPluginConfiguration<Name extends ConfigurationName>(name: Name): BuiltInConfiguration<Name>['plugin'] {
    return this.getConfiguration(name).plugin;
  }
}
