/*
 * Marks a display with a frame, drawn by a window that lets the mouse through. One request creates
 * the window without any area, a later one moves it over a display and shows it, and others hide
 * or close it. Requests other than creation do nothing while there is no window. Logout, dispose
 * and a new creation all close the present one.
 */
import { Subscription, take } from 'rxjs';
import { ScreenPreviewEventNames } from '#shared/channels/annotations';
import { meetingLogoutEvent } from '#shared/channels/meetings';
import { ofBusType } from '#shared/channels/of-bus-type';
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import type { Page } from '#shell';
import type { AppWindow } from '../../../window/app-window';
import { whileOpen } from '../../while-open';
import { WindowLabels } from '../constants';
import type { MeetingContext } from '../meeting-context';
import { orphaned$, overlayOptions } from './overlay-window';
import type { AnnotationEvents } from './screen-annotation-bridge';

const borderColor = '#ffd37b';
/**
 * The whole page is this string: a transparent body stretched over the window, of which only the
 * border is visible.
 */
const borderPage = `<!doctype html><title></title><body id="preview-body" style="position: fixed; inset: 0; margin: 0; background: transparent; border: 4px solid ${borderColor}"></body>`;

/** Owns the one window that marks a display with a coloured frame. */
export class ScreenSharePreviewService {
  /**
   * Starts as the empty subscription, so that dispose works even if initialize never ran.
   */
  private subscription = Subscription.EMPTY;
  private previewWindow?: AppWindow;

  constructor(
    private readonly context: MeetingContext,
    private readonly events: AnnotationEvents,
  ) {}

  initialize(): void {
    const { events } = this;
    const { Create, Preview, Clear, Destroy } = ScreenPreviewEventNames;
    const logger = createPrefixedLogger('[Screenshare preview]', this.context.loggerService);
    // Logs the request and returns the frame's window, or undefined when none is open.
    const borderFor = (request: string, sender: Page, payload?: unknown) => {
      logger.debug(request, { sender: sender.id, payload });
      return this.previewWindow;
    };
    this.subscription = this.context.mainWindowService.notification$
      .pipe(ofBusType(meetingLogoutEvent))
      .subscribe(() => this.destroy());

    events.on(Create, (sender) => this.create(sender));
    events.on(Preview, (sender, display) => {
      const window = borderFor(Preview, sender, display);
      if (!window || !display) return;
      // Hidden while it changes place, so that the frame isn't seen jumping between displays.
      // Showing it inactive leaves the keyboard focus where it was.
      window.hide();
      window.setBounds(display.bounds);
      window.showInactive();
    });
    events.on(Clear, (sender) => borderFor(Clear, sender)?.hide());
    events.on(Destroy, (sender) => borderFor(Destroy, sender)?.closeAndDestroy());
  }

  dispose(): void {
    this.events.removeAllListeners();
    this.subscription.unsubscribe();
    this.destroy();
  }

  /**
   * A former frame is closed first, so that there is one at most. The new one has no size until a
   * preview request gives it a display's bounds.
   */
  private create(sender: Page): void {
    this.destroy();
    const window = this.context.windowFactory({
      ...overlayOptions,
      width: 0,
      height: 0,
      fullScreenable: false,
      label: WindowLabels.ScreenSharePreview,
    });
    this.previewWindow = window;
    window.setIgnoreMouseEvents(true, { forward: true });

    const group = whileOpen(window, () => (this.previewWindow = undefined));
    group.add(orphaned$(window, sender).subscribe(() => this.destroy()));
    group.add(
      window.readyToShow$.pipe(take(1)).subscribe(() => {
        window.disableMenu();
        window.setVisibleOnAllWorkspaces(true);
      }),
    );
    // The encoding is needed: the colour's number sign would otherwise start the address's
    // fragment and cut the page off there.
    window.open(`data:text/html;charset=UTF-8,${encodeURIComponent(borderPage)}`).catch(() => window.closeAndDestroy());
  }

  private destroy(): void {
    this.previewWindow?.closeAndDestroy();
  }
}
