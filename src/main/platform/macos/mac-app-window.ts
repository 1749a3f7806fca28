import { map, merge, type Observable } from 'rxjs';
import type { AppWindowState } from '#shared/channels/types';
import type { DisplayService } from '../../display/display-service';
import { AppWindow } from '../../window/app-window';
import type { AppWindowOptions, ExecutionEnvironment } from '../../window/window-parameters';

export class MacAppWindow extends AppWindow {
  protected readonly enterFullScreen$ = this.getWindowEvent$('enter-full-screen');
  protected readonly leaveFullScreen$ = this.getWindowEvent$('leave-full-screen');

  constructor(displayService: DisplayService, options: AppWindowOptions, initialState?: AppWindowState) {
    // Never `false`, which would disable the title bar's full-screen button.
    super(displayService, initialState?.isFullscreen ? { ...options, fullScreen: true } : options, initialState);
    // The stored size is the one to return to.
    if (initialState?.maximized) this.maximize();
  }

  override getWindowState(): AppWindowState {
    return { ...super.getWindowState(), isFullscreen: this.isFullScreen(), hidden: !this.isVisible() };
  }

  protected override get windowStateChangedInternal$(): Observable<Partial<AppWindowState>> {
    return merge(
      // A window that is moved or resized stops being maximized without an event of its own.
      super.windowStateChangedInternal$.pipe(
        map((change) => (change.position || change.size ? { ...change, maximized: this.isMaximized() } : change)),
      ),
      this.hide$.pipe(map(() => ({ hidden: true }))),
      this.show$.pipe(map(() => ({ hidden: false }))),
      merge(this.enterFullScreen$, this.leaveFullScreen$).pipe(map(() => ({ isFullscreen: this.isFullScreen() }))),
    );
  }

  showOnTop(): void {
    this.showAndFocus();
  }

  /** The dock has one icon for all windows. */
  setAppId(): void {}

  getExecutionEnvironment(): ExecutionEnvironment {
    return 'Non-VDI';
  }
}
