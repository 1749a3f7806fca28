import { InjectionToken, inject } from '@angular/core';
import type { CoreApi } from '#pages/host/core-api/core-api';
import type { PluginConfigurations } from '#shared/configuration/entries';

export type { EmbeddedContentHandle, EmbeddedContentMessage } from '#pages/host/embedded/embedded-content-service';

export type PluginName = keyof PluginConfigurations;

/** All that a plugin knows of the host. Its services may be used from the plugin's `start` on. */
export const CORE_API = new InjectionToken<CoreApi>('CoreApi');
export const PLUGIN_CONFIGURATIONS = new InjectionToken<PluginConfigurations>('PluginConfigurations');

export function injectConfiguration<Name extends PluginName>(name: Name): PluginConfigurations[Name] {
  return inject(PLUGIN_CONFIGURATIONS)[name];
}
