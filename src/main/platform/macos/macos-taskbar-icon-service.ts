/*
 * Draws attention through the dock: a bouncing icon, and a badge with the number of events.
 */
import { desktop } from '#shell';
import { TaskbarIconService } from '../../taskbar/taskbar-icon-service';

export class MacOsTaskbarIconService extends TaskbarIconService {
  private bounceID?: number;

  protected startIconAttention(): void {
    this.startAttention(() => {
      // Only the latest id is kept, so an older bounce could no longer be cancelled.
      this.cancelBounce();
      this.bounceID = desktop.dock?.bounce('critical');
    });
  }

  stopIconAttention(reset: boolean): void {
    this.stopAttention(() => this.cancelBounce(), reset);
  }

  protected setIconBadge(eventCount: number): void {
    desktop.dock?.setBadge(eventCount ? `${eventCount}` : '');
  }

  private cancelBounce(): void {
    // Compared with `undefined`, so that an id of 0 is cancelled too.
    if (this.bounceID !== undefined) desktop.dock?.cancelBounce(this.bounceID);
    this.bounceID = undefined;
  }
}
