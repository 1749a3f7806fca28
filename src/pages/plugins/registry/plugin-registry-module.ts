import {
  InjectionToken,
  inject,
  type ModuleWithProviders,
  NgModule,
  provideAppInitializer,
  type Type,
} from '@angular/core';
import type { PluginConfigurations } from '#shared/configuration/entries';
import { CORE_API, PLUGIN_CONFIGURATIONS, type PluginName } from './plugin-context';

export type PluginApiClasses = Record<`${PluginName}Api`, Type<object>>;

/** The API map: the one instance of each class, under the key of that class. */
export type PluginApis<Classes> = { [Key in keyof Classes]: Classes[Key] extends Type<infer Api> ? Api : never };

/** A gateway names the part of the API map and the kind of entry that it needs. */
export interface Gateway {
  bootstrap(apiMap: never, entry: never): void;
}

const GATEWAYS = new InjectionToken<{ name: PluginName; gateways: Type<Gateway>[] }[]>('PluginGateways');

function bootstrapGateways(classes: PluginApiClasses): void {
  const apiMap = Object.fromEntries(Object.entries(classes).map(([key, api]) => [key, inject(api)]));
  const configurations = inject(PLUGIN_CONFIGURATIONS);
  for (const { name, gateways } of inject(GATEWAYS, { optional: true }) ?? []) {
    for (const gateway of gateways) inject(gateway).bootstrap(apiMap as never, configurations[name] as never);
  }
}

@NgModule()
// biome-ignore lint/complexity/noStaticOnlyClass: the form of a module that takes arguments
export class PluginRegistryModule {
  /** `getConfigurations` may inject: the table comes from the main process, later than modules are declared. */
  static forRoot(
    classes: PluginApiClasses,
    getConfigurations: () => PluginConfigurations,
  ): ModuleWithProviders<PluginRegistryModule> {
    return {
      ngModule: PluginRegistryModule,
      providers: [
        { provide: CORE_API, useExisting: classes.coreApi },
        { provide: PLUGIN_CONFIGURATIONS, useFactory: getConfigurations },
        provideAppInitializer(() => bootstrapGateways(classes)),
      ],
    };
  }

  static forGateways(name: PluginName, gateways: Type<Gateway>[]): ModuleWithProviders<PluginRegistryModule> {
    return {
      ngModule: PluginRegistryModule,
      providers: [{ provide: GATEWAYS, useValue: { name, gateways }, multi: true }],
    };
  }
}
