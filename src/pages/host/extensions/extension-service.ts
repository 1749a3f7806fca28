/*
 * Turns the extensions flag into one of two bridge messages once `initialize` has run. The flag's
 * stream drops repeats and gives false when the answer is late, so a message goes out for the
 * first value and then on changes.
 */
import { Injectable, inject } from '@angular/core';
import { ExtensionsStatus } from '#shared/channels/names';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';
import { DesktopFeatureFlagsService } from '../feature-flags/desktop-feature-flags-service';

/** Tells the main process whether the account may use extensions. */
@Injectable({ providedIn: 'root' })
export class ExtensionService {
  private readonly desktopFlags = inject(DesktopFeatureFlagsService);
  private readonly bridge = inject(BridgeChannelAdapter);

  initialize(): void {
    this.desktopFlags.listenExtensionsFeature$.subscribe((enabled) =>
      this.bridge.send(enabled ? ExtensionsStatus.Enabled : ExtensionsStatus.Disabled),
    );
  }
}
