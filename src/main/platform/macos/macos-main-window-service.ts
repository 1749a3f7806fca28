/*
 * Adapts the main window to macOS: an inset title bar, a minimize request that hides the window,
 * and a double click on the title bar that follows the system's setting.
 */
import { WindowEvents } from '#shared/channels/names';
import { desktop } from '#shell';
import { channels } from '../../messaging/channels';
import { MainWindowService } from '../../window/main-window-service';
import { type AppWindowOptions, mainWindowParameters } from '../../window/window-parameters';
import type { MacAppWindow } from './mac-app-window';

const macMainWindowParameters = (): AppWindowOptions => ({ ...mainWindowParameters(), titleBarStyle: 'hiddenInset' });

export class MacOsMainWindowService extends MainWindowService<MacAppWindow> {
  protected get initialWindowParameters(): AppWindowOptions {
    return macMainWindowParameters();
  }

  override initialize(): void {
    super.initialize();
    channels.on(WindowEvents.TitleDblClicked, () => void this.withMainWindow(handleTitleDblClicked));
  }

  /** A window in full screen has a space of its own, which would stay behind, empty. */
  protected minimizeMainWindowInternal(window: MacAppWindow): void {
    // `hide` runs only once the window has left full screen.
    if (window.isFullScreen()) void window.exitFullScreen().then(window.hide);
    else window.hide();
  }
}

function handleTitleDblClicked(window: MacAppWindow): void {
  // Read anew on each double click. `Maximize` works as a toggle: a window that is already
  // maximized is restored. Any value but the two below does nothing.
  const action = desktop.userDefault('AppleActionOnDoubleClick');
  if (action === 'Minimize') window.minimize();
  else if (action === 'Maximize' && window.isMaximized()) window.unmaximize();
  else if (action === 'Maximize') window.maximize();
}
