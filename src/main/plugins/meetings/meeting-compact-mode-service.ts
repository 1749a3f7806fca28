/*
 * Switches a meeting window between its normal shape and a small tile at the request of its page.
 * Entering remembers place, size and state, then shrinks the window; leaving takes that memory and
 * restores from it. The switches of one window run one after another, because entering and leaving
 * full screen take time.
 */
import { Subscription } from 'rxjs';
import { CompactModeCommands } from '#shared/channels/meetings';
import type { MessageEvent, Rectangle } from '#shell';
import { channels } from '../../messaging/channels';
import type { AppWindow } from '../../window/app-window';
import { failedToHandle, guarded } from '../guarded';
import { compactModeSize, minMeetingWindowSize, offsetPx } from './constants';
import type { MeetingContext } from './meeting-context';

const { EnableCompactMode, MinimizeCompactMode } = CompactModeCommands;

/**
 * The window's bounds, its display and its modes as they were before it became a tile.
 */
interface CompactModeWindowState extends Rectangle {
  displayId: string;
  isFullScreen: boolean;
  isMaximized: boolean;
}

/** Shrinks a meeting to a tile that stays on top in its display's upper right corner, and brings it back. */
export class MeetingCompactModeService {
  private readonly subscriptions = new Subscription();
  /**
   * An entry also marks the window as compact: enter adds none if there is one, and leave does
   * nothing without it. Held weakly, so that it doesn't keep a closed window alive.
   */
  private readonly remembered = new WeakMap<AppWindow, CompactModeWindowState>();
  /** The next one waits for it: a window that is still leaving full screen has nothing remembered. */
  private readonly latestSwitch = new WeakMap<AppWindow, Promise<void>>();

  constructor(private readonly context: MeetingContext) {}

  initialize(): void {
    const { loggerService: logger, meetings } = this.context;
    const switchMode = guarded(logger, failedToHandle(EnableCompactMode), (window: AppWindow, isCompact: boolean) =>
      isCompact ? this.enter(window) : this.leave(window),
    );
    const minimize = ({ page }: MessageEvent) => {
      logger.info('Receive minimize compact mode event');
      meetings.getMeetingWindowByAppWindowId(page.id)?.minimize();
    };
    this.subscriptions.add(
      channels.on(EnableCompactMode, ({ page }, payload) => {
        logger.info('Receive enable compact mode event', { windowId: page.id, payload });
        const window = meetings.getMeetingWindowByAppWindowId(page.id);
        // A page whose window isn't a meeting's is logged and otherwise ignored.
        if (!window) return;
        // The first switch of a window has no former one; resolving undefined lets it start
        // without waiting.
        const former = Promise.resolve(this.latestSwitch.get(window));
        this.latestSwitch.set(
          window,
          former.then(() => switchMode(window, payload.enabled)),
        );
      }),
    );
    this.subscriptions.add(
      channels.on(MinimizeCompactMode, guarded(logger, failedToHandle(MinimizeCompactMode), minimize)),
    );
  }

  dispose(): void {
    this.subscriptions.unsubscribe();
  }

  private async enter(window: AppWindow): Promise<void> {
    const { displayService } = this.context;
    // Both modes are read before the next steps end them; afterwards they would be false.
    const isFullScreen = window.isFullScreen();
    const isMaximized = window.isMaximized();
    // Awaited, so that the bounds remembered below are those of the normal window and not of the
    // full screen.
    await window.exitFullScreen();
    window.unmaximize();
    // A second request would remember the tile.
    if (!this.remembered.has(window)) {
      const displayId = displayService.getWindowDisplay(window).id;
      this.remembered.set(window, { ...window.getBounds(), displayId, isFullScreen, isMaximized });
    }

    const { width, height } = compactModeSize;
    // The minimum has to come down first, as the tile is far smaller than the 770 by 720 of a
    // normal meeting window.
    window.setMinimumSize(width, height);
    window.setContentSize(width, height);
    const { bounds } = displayService.getWindowDisplay(window);
    // On a display 1920 wide that starts at 0, 0 the tile goes to x 1920 - 336 - 50 = 1534 and y
    // 50.
    window.setPosition(bounds.x + bounds.width - width - offsetPx, bounds.y + offsetPx);
    window.setWindowButtonVisibility(false);
    window.disableResize();
    window.setAlwaysOnTop(true, 'pop-up-menu');
  }

  private async leave(window: AppWindow): Promise<void> {
    const before = this.remembered.get(window);
    if (!before) return;
    this.remembered.delete(window);
    // Where the tile is now, which may be another display if the user has dragged it.
    const display = this.context.displayService.getWindowDisplay(window);
    window.setWindowButtonVisibility(true);
    window.enableResize();
    window.setAlwaysOnTop(false);

    // On another display it grows from the corner, so that growing can't carry it to a third.
    const hasStayed = display.id === before.displayId;
    // On a display that starts at x 1920, y 0 this gives 1920, 0 and 770 by 720: the later spread
    // replaces the display's own width and height.
    const { x, y, width, height } = hasStayed ? before : { ...display.bounds, ...minMeetingWindowSize };
    window.setPosition(x, y);
    window.setMinimumSize(minMeetingWindowSize.width, minMeetingWindowSize.height);
    window.setContentSize(width, height);
    // Only now, since centring depends on the final size. A window that stayed on its display
    // keeps its remembered place.
    if (!hasStayed) window.center();
    if (before.isMaximized) window.maximize();
    // Awaited, so that the next switch starts only when full screen is reached.
    if (before.isFullScreen) await window.enterFullScreen();
  }
}
