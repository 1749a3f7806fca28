import { AuthenticationService } from '../../authentication/authentication-service';
import type { AppWindow } from '../../window/app-window';
import { type AppWindowOptions, authWindowParameters } from '../../window/window-parameters';

const macAuthWindowParameters = (): AppWindowOptions => ({
  ...authWindowParameters(),
  frame: false,
  titleBarStyle: 'hiddenInset',
});

const titleBarScript = `{
  const bar = Object.assign(document.createElement('div'), { id: 'kessa-title-bar' });
  bar.style.cssText = 'position: absolute; top: 0; left: 0; width: 100%; height: 31px; background: #e5e8e8; app-region: drag';
  document.body.append(bar);
}`;

/** A window in full screen has a space of its own, so each leaves it before another takes its place. */
export class MacOsAuthenticationService extends AuthenticationService {
  protected get authWindowOptions(): AppWindowOptions {
    return macAuthWindowParameters();
  }

  /** The window has no frame, and is moved by this strip. */
  protected override addTitleBar(window: AppWindow): void {
    // The script fails when the page has moved on, and the next one gets its own.
    window.executeScript(titleBarScript).catch(() => {});
  }

  protected override async createAuthWindow(authUrl: string, mainWindow: AppWindow): Promise<void> {
    const { login } = this;
    await mainWindow.exitFullScreen();
    if (login.closed) return;
    mainWindow.setMinimizable(false);
    login.add(() => mainWindow.setMinimizable(true));
    login.add(mainWindow.restore$.subscribe(() => this.hideWindow(mainWindow)));
    await super.createAuthWindow(authUrl, mainWindow);
  }

  protected override showMainWindow(): void {
    outsideFullScreen(this.authWindow, () => super.showMainWindow());
  }

  protected override hideWindow(window: AppWindow): void {
    outsideFullScreen(window, () => super.hideWindow(window));
  }
}

function outsideFullScreen(window: AppWindow | undefined, action: () => void): void {
  if (window?.isFullScreen()) void window.exitFullScreen().then(action);
  else action();
}
