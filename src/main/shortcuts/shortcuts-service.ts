/*
 * Registers system-wide shortcuts when the host page asks for them and reports each press to the
 * main window. They are released when that page leaves or the service is disposed, so they last no
 * longer than the page that wanted them.
 */
import type { Subscription } from 'rxjs';
import { hostPageLeft, ShortcutsEvents, ShortcutsStateEvents } from '#shared/channels/names';
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import { desktop } from '#shell';
import { logger } from '../logging/logger';
import { channels } from '../messaging/channels';
import type { MainWindowService } from '../window/main-window-service';

const shortcuts = ['CommandOrControl+F', 'CommandOrControl+Shift+F'];

/** The keys that reach the host window whichever program has the focus, once that window has asked for them. */
export class ShortcutsService {
  private readonly logger = createPrefixedLogger('[ShortcutsService]', logger);
  private subscription?: Subscription;

  initialize(mainWindowService: MainWindowService): void {
    this.subscription = channels.on(ShortcutsStateEvents.FeatureEnabled, () => {
      for (const shortcut of shortcuts) {
        void this.register(shortcut, () => mainWindowService.ipcSend(ShortcutsEvents.Pressed, shortcut));
      }
    });
    // Only the keys are released here; the listener above stays, so the next page can enable them
    // again.
    this.subscription.add(channels.event(hostPageLeft).subscribe(() => desktop.unregisterAllShortcuts()));
  }

  dispose(): void {
    desktop.unregisterAllShortcuts();
    this.subscription?.unsubscribe();
  }

  private async register(shortcut: string, action: () => void): Promise<void> {
    const registered = await desktop.registerShortcut(shortcut, action);
    // A refusal, as when another program holds the keys, is only logged, and the other shortcut is
    // registered independently.
    if (!registered) this.logger.debug('Shortcut was not registered', { shortcut });
  }
}

export const shortcutsService = new ShortcutsService();
