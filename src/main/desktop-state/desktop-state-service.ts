/*
 * Answers questions about the main window's focus and visibility and about do-not-disturb, and
 * reports changes of the first two unasked. Window events are turned into states, which pass
 * through switchFromWindow and are sent to the main window. Do-not-disturb is only answered on
 * request.
 */
import { distinctUntilChanged, map, merge, type Observable, Subscription, startWith } from 'rxjs';
import { DesktopStateEvents, DesktopStateQueries } from '#shared/channels/names';
import type { FocusState, VisibilityState } from '#shared/channels/types';
import { channels } from '../messaging/channels';
import type { AppWindow } from '../window/app-window';
import type { MainWindowService } from '../window/main-window-service';

export interface NotificationStateService {
  /** Whether the system suppresses notifications; false when it can't tell. */
  getDoNotDisturb(): Promise<boolean>;
}

function getCurrentFocusState(window: AppWindow): FocusState {
  return window.isFocused() ? 'focused' : 'blurred';
}

/**
 * Minimized is tested first, so that a minimized window counts as that whatever isVisible says.
 */
function getCurrentDisplayState(window: AppWindow): VisibilityState {
  if (window.isMinimized()) return 'minimized';
  return window.isVisible() ? 'shown' : 'hidden';
}

/**
 * Begins with the state at the time of the call, then follows the events. Repeats are dropped, the
 * first state included: a focus event on a window that began as focused gives nothing, the next
 * blur gives "blurred".
 */
function focusStates(window: AppWindow): Observable<FocusState> {
  return merge(
    window.focus$.pipe(map(() => 'focused' as const)),
    window.blur$.pipe(map(() => 'blurred' as const)),
  ).pipe(startWith(getCurrentFocusState(window)), distinctUntilChanged());
}

/**
 * Restoring and maximizing count as shown too. A window that is shown and then maximized therefore
 * gives "shown" once.
 */
function visibilityStates(window: AppWindow): Observable<VisibilityState> {
  return merge(
    merge(window.show$, window.restore$, window.maximize$).pipe(map(() => 'shown' as const)),
    window.hide$.pipe(map(() => 'hidden' as const)),
    window.minimize$.pipe(map(() => 'minimized' as const)),
  ).pipe(startWith(getCurrentDisplayState(window)), distinctUntilChanged());
}

/** Tells the host window whether the user can see it, works in it, and wants to be disturbed. */
export class DesktopStateService {
  /**
   * Holds both watches. Once unsubscribed it ends whatever is added to it at once, so an instance
   * can't be initialized again after dispose.
   */
  private readonly watches = new Subscription();

  constructor(
    private readonly mainWindowService: MainWindowService,
    private readonly notificationStateService: NotificationStateService,
  ) {}

  initialize(): void {
    const main = this.mainWindowService;
    channels.handle(DesktopStateQueries.FocusState, () => main.withMainWindow(getCurrentFocusState));
    channels.handle(DesktopStateQueries.VisibilityState, () => main.withMainWindow(getCurrentDisplayState));
    this.watches.add(
      main
        .switchFromWindow(focusStates)
        .subscribe((state) => main.ipcSend(DesktopStateEvents.FocusStateChanged, state)),
    );
    this.watches.add(
      main
        .switchFromWindow(visibilityStates)
        .subscribe((state) => main.ipcSend(DesktopStateEvents.VisibilityStateChanged, state)),
    );
    channels.handle(DesktopStateQueries.DNDState, () => this.notificationStateService.getDoNotDisturb());
  }

  /**
   * Ends the reports and takes back the three handlers that initialize registered; a query added
   * there needs its removal here.
   */
  dispose(): void {
    this.watches.unsubscribe();
    channels.removeAll(DesktopStateQueries.FocusState);
    channels.removeAll(DesktopStateQueries.VisibilityState);
    channels.removeAll(DesktopStateQueries.DNDState);
  }
}
