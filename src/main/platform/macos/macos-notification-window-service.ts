import { NotificationWindowService } from '../../popup/notification-window-service';
import type { AppWindowOptions } from '../../window/window-parameters';

/** The popup is never hidden: without cards it has no size. */
export class MacOsNotificationWindowService extends NotificationWindowService {
  protected readonly listDirection = 'topDown';

  protected override get notificationWindowOptions(): AppWindowOptions {
    return { ...super.notificationWindowOptions, show: false };
  }

  /** Also for the window that replaces a crashed one. */
  protected override createWindow(): void {
    super.createWindow();
    this.window.setAlwaysOnTop(true, 'screen-saver');
    this.window.showInactive();
  }

  protected recalculateYPosition(): number {
    return this.yPadding;
  }

  /** The size that it gets next makes it visible. */
  protected showNotificationWindow(): void {}

  protected hideNotificationWindow(): void {
    this.window.setSize(0, 0);
  }
}
