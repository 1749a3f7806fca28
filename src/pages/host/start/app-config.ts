/*
 * Assembles the providers from which Angular starts the host page. The plugin configurations come
 * in as an argument and reach the plugin registry through a factory. Restoring the storage is an
 * application initialiser, and the hooks of the start order run only when the initialisers are
 * done, so their steps find that work finished. The router is set up here but stays still until
 * the last part of the start order sets it going.
 */
import { APP_BASE_HREF } from '@angular/common';
import { type ApplicationConfig, importProvidersFrom, inject, provideAppInitializer } from '@angular/core';
import { provideRouter, withDisabledInitialNavigation } from '@angular/router';
import type { PluginConfigurations } from '#shared/configuration/entries';
import { CoreLoggerLabels } from '#shared/logging/log-entry';
import { provideLogging } from '../../common/logging/provide-logging';
import { StateStoreRootModule } from '../../plugins/empty-plugins';
import { PluginRegistryModule } from '../../plugins/registry/plugin-registry-module';
import { PluginApiMap } from '../core-api/plugin-api-map';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { ContactsGateway } from '../gateways/contacts-gateway';
import { CoreGateway } from '../gateways/core-gateway';
import { NotificationsHubGateway } from '../gateways/notifications-hub-gateway';
import { SharedGateway } from '../gateways/shared-gateway';
import { provideHttp } from '../http/provide-http';
import { provideLocalization } from '../localization/provide-localization';
import { routes } from '../routing/routes';
import { StorageRestoreInitializer } from '../storage/storage-restore-initializer';
import { hostLogProcessors } from '../telemetry/host-log-processors';
import { buildEnvironment } from './build-environment';
import { coreTokenBindings } from './core-token-bindings';
import { startOrder } from './start-order';

/**
 * The registry receives these classes under the name 'core', apart from the plugin API map, which
 * goes in through forRoot.
 */
const gateways = [ConfigurationGateway, CoreGateway, ContactsGateway, NotificationsHubGateway, SharedGateway];

/**
 * Builds a new configuration at each call and starts nothing itself. The hooks in startOrder run
 * in the order of their providers, so moving entries within that list changes the start.
 */
export function createAppConfig(pluginConfigurations: PluginConfigurations): ApplicationConfig {
  return {
    providers: [
      provideLogging(CoreLoggerLabels.MainWindowProcess),
      hostLogProcessors,
      provideHttp(),
      provideLocalization(),
      // The start order begins the first navigation, once those who follow the router are listening.
      provideRouter(routes, withDisabledInitialNavigation()),
      // The document's own base is the application folder, where the assets lie.
      { provide: APP_BASE_HREF, useValue: '/host/' },
      coreTokenBindings,
      provideAppInitializer(() => inject(StorageRestoreInitializer).initialize()),
      importProvidersFrom(
        StateStoreRootModule,
        PluginRegistryModule.forGateways('core', gateways),
        PluginRegistryModule.forRoot(PluginApiMap, () => pluginConfigurations),
        ...buildEnvironment.optionalModules,
      ),
      startOrder,
    ],
  };
}
