/*
 * Fetches the feature flags and the client host side by side at each sign-in, then starts the host
 * if the flag is on and disposes it otherwise. The abstract class owns this flow and the one host
 * instance, while the subclass decides which flag counts.
 */
import { Injectable, Injector, inject, runInInjectionContext } from '@angular/core';
import { forkJoin, switchMap, tap } from 'rxjs';
import { LoggerService } from '#shared/logging/logger-service';
import type { ClientHost } from '../../plugins/sdk-host/client-host';
import { FeatureFlagsService } from '../feature-flags/feature-flags-service';
import { type FeatureTree, featureAt } from '../feature-flags/feature-tree';
import { CoreGateway } from '../gateways/core-gateway';

/** Starts or disposes the host of embedded SDK clients at each sign-in. The first one loads it. */
export abstract class PlatformHostService {
  private readonly core = inject(CoreGateway);
  private readonly logger = inject(LoggerService);
  private readonly featureFlags = inject(FeatureFlagsService);
  private readonly injector = inject(Injector);
  private clientHost?: ClientHost;

  protected abstract isFeatureFlagSupported(features: FeatureTree): boolean;

  initialize(): void {
    // forkJoin passes on its pair once both sources have completed, and a new sign-in drops a pair
    // that is still pending.
    this.core.login$
      .pipe(
        switchMap(() => forkJoin([this.featureFlags.getFeatures(), this.loadClientHost()])),
        tap(([features, clientHost]) => (this.isFeatureFlagSupported(features) ? clientHost.start() : this.dispose())),
      )
      .subscribe({ error: (error) => this.logger.error('Failed to initialize PlatformHostService', error) });
  }

  dispose(): void {
    this.clientHost?.dispose();
    this.logger.info('Client Host disposed!');
  }

  private async loadClientHost(): Promise<ClientHost> {
    const { createClientHost } = await import('./create-client-host');
    // The injection context is gone after the await, so it is entered again for the factory.
    // Assigning only when the field is empty keeps one host even if two loads overlap.
    this.clientHost ??= runInInjectionContext(this.injector, createClientHost);
    return this.clientHost;
  }
}

@Injectable({ providedIn: 'root' })
export class DesktopPlatformHostService extends PlatformHostService {
  protected isFeatureFlagSupported(features: FeatureTree): boolean {
    // Anything but a literal true, such as undefined, counts as off.
    return featureAt(features, 'core', 'platformSdkSupport') === true;
  }
}
