import { ConfigurationQueries } from '#shared/channels/names';
import { createPluginConfigurations } from '#shared/configuration/entries';
import { channels } from '../messaging/channels';
import { getDeployment } from './deployment';

/** The host page asks for its entries before it bootstraps: they hold ports that are known only at start. */
export function installConfigurationQuery(): void {
  channels.handle(ConfigurationQueries.PluginConfigurations, () =>
    createPluginConfigurations(getDeployment().builtInConfigurationFiles),
  );
}
