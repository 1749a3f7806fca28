/*
 * Starts the Angular application in production mode, with its connections restricted first.
 */
import { enableProdMode } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import type { PluginConfigurations } from '#shared/configuration/entries';
import { AppRootComponent } from '../root/app-root';
import { createAppConfig } from './app-config';
import { restrictConnections } from './content-security-policy';

export async function bootstrap(pluginConfigurations: PluginConfigurations): Promise<void> {
  // A policy added by a meta element does not cover earlier requests, so it must precede the
  // application.
  restrictConnections(pluginConfigurations);
  enableProdMode();
  console.info('Production mode enabled');
  await bootstrapApplication(AppRootComponent, createAppConfig(pluginConfigurations));
}
