/*
 * Places the notification window at the bottom of the work area, shows it without taking the
 * focus, and replaces it when the primary display turns out to be another one after a lock. Each
 * window has its own subscription for this, which ends when that window is destroyed.
 */
import { filter, Subject, switchMap, takeUntil, tap } from 'rxjs';
import type { Display } from '#shell';
import { powerMonitorService } from '../../desktop-state/power-monitor-service';
import { NotificationWindowService } from '../../popup/notification-window-service';
import { logFailure } from '../../subscriptions/log-failure';
import { type AppWindowOptions, minimumWindowHeight } from '../../window/window-parameters';

export class WindowsNotificationWindowService extends NotificationWindowService {
  protected readonly listDirection = 'downUp';
  private readonly windowDestroyed = new Subject<void>();
  /** The primary display when the window was last made anew. */
  private lastKnownDisplay?: Display;

  protected override get notificationWindowOptions(): AppWindowOptions {
    return { ...super.notificationWindowOptions, focusable: false };
  }

  protected override createWindow(): void {
    super.createWindow();
    // Recreating destroys the window from within this very pipe, which ends it through takeUntil;
    // createWindow then subscribes a new one. Without that end, each replacement would leave one
    // more subscription behind.
    powerMonitorService.locked$
      .pipe(
        switchMap(() => this.primaryDisplayEvent$),
        filter(({ id }) => id !== this.lastKnownDisplay?.id),
        takeUntil(this.windowDestroyed),
        tap((display) => this.recreateWindow(display)),
        logFailure(this.logger, 'powerMonitorService.locked$ pipe error'),
      )
      .subscribe();
  }

  protected override destroyWindow(): void {
    this.windowDestroyed.next();
    super.destroyWindow();
  }

  protected recalculateYPosition({ workArea }: Display, height: number): number {
    // With a work area from 0 to 1040 and a padding of 10, bottom is 1030. A window 200 high then
    // starts at 830, and one of the minimum height at 1020.
    const bottom = workArea.y + workArea.height - this.yPadding;
    return bottom - (height === minimumWindowHeight ? this.yPadding : height);
  }

  protected showNotificationWindow(): void {
    this.window.showInactive();
  }

  protected hideNotificationWindow(): void {
    this.window.hide();
  }

  private recreateWindow(display: Display): void {
    this.logger.info('powerMonitorService.locked$ emitted, recreating window', { displayId: display.id });
    // Set before createWindow, whose new subscription compares against it; with the old value the
    // same display would pass the filter again.
    this.lastKnownDisplay = display;
    this.destroyWindow();
    this.createWindow();
  }
}
