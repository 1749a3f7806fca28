/*
 * Builds the three analytics providers from one configuration and hands out those that are
 * switched on. initialize() has to come first, because the list is empty until then and nobody
 * would be told anything.
 */
import { Injectable, inject } from '@angular/core';
import { LoggerService } from '#shared/logging/logger-service';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import type { AnalyticProvider } from './analytic-provider';
import { AppcuesAnalyticProvider } from './appcues-analytic-provider';
import { HeapAnalyticProvider } from './heap-analytic-provider';
import { PendoAnalyticProvider } from './pendo-analytic-provider';

@Injectable({ providedIn: 'root' })
export class AnalyticProviderFactory {
  private readonly configuration = inject(ConfigurationGateway);
  private readonly logger = inject(LoggerService);
  private providers: AnalyticProvider[] = [];

  /**
   * Meant to run once: new instances would lose what the old ones remember, such as whether Pendo
   * is initialized already.
   */
  initialize(): void {
    this.providers = [HeapAnalyticProvider, AppcuesAnalyticProvider, PendoAnalyticProvider].map(
      (Provider) => new Provider(this.configuration.analyticsConfig, this.logger),
    );
    // The hook is optional. Pendo's reads local storage, which has to happen before a provider's
    // script is loaded.
    for (const provider of this.providers) provider.initialize?.();
  }

  getAvailableProviders(): AnalyticProvider[] {
    return this.providers.filter(({ isAvailable }) => isAvailable);
  }
}
