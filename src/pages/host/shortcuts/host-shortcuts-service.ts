/*
 * Finds out after each sign-in whether the account may use shortcuts, tells the main process if
 * so, and hands on the shortcuts that it reports. The flag stream is not shared: each subscriber
 * to enabled$ fetches the features itself.
 */
import { Injectable, inject } from '@angular/core';
import { defer, filter, map, type Observable, switchMap } from 'rxjs';
import { ShortcutsEvents, ShortcutsStateEvents } from '#shared/channels/names';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';
import { FeatureFlagsService } from '../feature-flags/feature-flags-service';
import { featureAt } from '../feature-flags/feature-tree';
import { CoreGateway } from '../gateways/core-gateway';

/** The shortcuts that the main process catches system-wide. */
@Injectable({ providedIn: 'root' })
export class HostShortcutsService {
  private readonly core = inject(CoreGateway);
  private readonly featureFlags = inject(FeatureFlagsService);
  private readonly bridge = inject(BridgeChannelAdapter);

  /** After each sign-in: whether the account has shortcuts at all. */
  readonly enabled$: Observable<boolean> = defer(() => this.core.login$).pipe(
    switchMap(() => this.featureFlags.getFeatures()),
    map((features) => featureAt(features, 'core', 'hotkeys') === true),
  );

  /**
   * An event comes as its list of arguments, of which the accelerator is the first.
   */
  readonly shortcutPressed$: Observable<string> = this.bridge
    .stream(ShortcutsEvents.Pressed)
    .pipe(map(([accelerator]) => accelerator));

  initialize(): void {
    // Only true is reported. For an account without the feature nothing is sent.
    this.enabled$.pipe(filter(Boolean)).subscribe(() => this.bridge.send(ShortcutsStateEvents.FeatureEnabled));
  }
}
