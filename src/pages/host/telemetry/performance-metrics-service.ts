/*
 * Watches a feature flag from `initialize` on and turns each true value into one message over the
 * bridge.
 */
import { Injectable, inject } from '@angular/core';
import { EnablePerformanceMetrics } from '#shared/channels/names';
import { LoggerService } from '#shared/logging/logger-service';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';
import { DesktopFeatureFlagsService } from '../feature-flags/desktop-feature-flags-service';

/** Tells the main process when the account wants the statistics of its processes. */
@Injectable({ providedIn: 'root' })
export class PerformanceMetricsService {
  private readonly desktopFlags = inject(DesktopFeatureFlagsService);
  private readonly bridge = inject(BridgeChannelAdapter);
  private readonly logger = inject(LoggerService);

  initialize(): void {
    // Nothing here ends the subscription, so call this once: a second call would double the log
    // entries and messages.
    this.desktopFlags.listenEnablePerformanceFeature$.subscribe((isEnabled) => {
      this.logger.debug('[PerformanceMetricsService] Performance metrics status', { isEnabled });
      // A false value is logged but not sent.
      if (isEnabled) this.bridge.send(EnablePerformanceMetrics.FeatureEnabled);
    });
  }
}
