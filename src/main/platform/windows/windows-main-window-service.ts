/*
 * Keeps the main window's taskbar button in step with the window being shown, hidden or closed to
 * the tray. The handlers set up in initialize turn a hidden window into a minimized one and give a
 * shown one its button back. Whether a tray icon exists decides if a window in the background
 * keeps a button.
 */
import { desktop } from '#shell';
import { shellEvents } from '../../subscriptions/shell-events';
import { MainWindowService } from '../../window/main-window-service';
import { type AppWindowOptions, mainWindowParameters } from '../../window/window-parameters';
import type { WindowsAppWindow } from './windows-app-window';

export class WindowsMainWindowService extends MainWindowService<WindowsAppWindow> {
  protected get initialWindowParameters(): AppWindowOptions {
    return mainWindowParameters();
  }

  override initialize(): void {
    super.initialize();
    void this.withMainWindow((window) => {
      // Events come a moment after their cause, when the window may have been shown or hidden again.
      this.observe('switchFromWindow hide$', window.hide$, () => {
        if (!window.isVisible()) this.minimizeMainWindowInternal(window);
      });
      this.observe('switchFromWindow show$', window.show$, () => {
        if (window.isVisible() && !window.isMinimized()) window.setSkipTaskbar(false);
      });
      // The icon can come or go while the window is in the tray: its arrival removes the button,
      // its loss brings the button back. A window that is not in the tray is left alone.
      this.observe('tray-changed', shellEvents(desktop, 'tray-changed'), () => {
        if (window.getWindowState().inTray) window.setSkipTaskbar(desktop.hasTray);
      });
    });
  }

  override runInBackground(): void {
    void this.withMainWindow((window) => window.windowClosedToTray());
    super.runInBackground();
  }

  protected minimizeMainWindowInternal(window: WindowsAppWindow): void {
    this.logger.info('minimizing window', { windowId: window.id, isVisible: window.isVisible() });
    window.minimize();
    // Without a tray icon, the button is the only way back.
    window.setSkipTaskbar(desktop.hasTray || !window.isVisible());
  }
}
