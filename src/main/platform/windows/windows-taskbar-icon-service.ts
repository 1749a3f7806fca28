/*
 * Shows the number of missed events as an overlay on the taskbar button, and flashes the button
 * for attention. A count becomes a short text, the window's page draws it as a PNG, and the window
 * takes that image as its overlay. The last image is kept, so that it can be applied again when
 * the button returns, without another drawing.
 */
import { concatMap, distinctUntilChanged, filter, map, ReplaySubject } from 'rxjs';
import { TaskbarIconService } from '../../taskbar/taskbar-icon-service';
import { updateExecScript } from './badge';
import type { WindowsAppWindow } from './windows-app-window';

const highestShownCount = 9;

export class WindowsTaskbarIconService extends TaskbarIconService<WindowsAppWindow> {
  /**
   * Replays the latest text, so a count set before a window is there to draw it is not lost.
   */
  private readonly badgeTexts = new ReplaySubject<string | undefined>(1);
  private overlay?: { text: string; image: string };

  override initialize(): void {
    super.initialize();
    // Drawings run one after another; otherwise a slow early one could finish last and replace a
    // newer badge.
    this.subscriptions.add(
      this.mainWindowService
        .switchFromWindow((window) => this.badgeTexts.pipe(concatMap((text) => this.showBadge(window, text))))
        .subscribe(),
    );
    // The system forgets the overlay with the button.
    this.subscriptions.add(
      this.mainWindowService
        .switchFromWindow((window) =>
          window.hasTaskbarIcon$.pipe(
            distinctUntilChanged(),
            filter(Boolean),
            map(() => window),
          ),
        )
        .subscribe((window) => this.overlay && window.setOverlayIcon(this.overlay.image)),
    );
  }

  protected startIconAttention(): void {
    this.startAttention((window) => window.startWindowFrameFlashing());
  }

  stopIconAttention(reset: boolean): void {
    this.stopAttention((window) => window.stopWindowFrameFlashing(), reset);
  }

  protected setIconBadge(count: number): void {
    // Counts up to 9 are shown as they are, 10 and above as "9+", and 0 removes the badge.
    if (count === 0) this.badgeTexts.next(undefined);
    else this.badgeTexts.next(count > highestShownCount ? `${highestShownCount}+` : `${count}`);
  }

  /** A drawing that fails leaves the former badge, and the next total tries again. */
  private async showBadge(window: WindowsAppWindow, text: string | undefined): Promise<void> {
    // Going from 10 to 12 gives "9+" both times and needs no new drawing.
    if (text === this.overlay?.text) return;
    try {
      // The assignment happens only after the drawing has succeeded, so a failure leaves the old
      // text and image together.
      this.overlay = text === undefined ? undefined : { text, image: await drawInPage(window, text) };
      window.setOverlayIcon(this.overlay?.image);
    } catch (error) {
      if (!this.subscriptions.closed) this.logger.error('Failed to draw the badge', error);
    }
  }
}

async function drawInPage(window: WindowsAppWindow, text: string): Promise<string> {
  const image = await window.executeScript(updateExecScript(text), true);
  if (typeof image === 'string' && image.startsWith('data:image/png')) return image;
  throw new Error('The page gave no image');
}
