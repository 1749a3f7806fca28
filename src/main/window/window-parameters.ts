import { join } from 'node:path';
import type { WindowOptions } from '#shell';
import { allRights, type SenderRights } from '../messaging/sender-rights';
import { getPreloadPath, getShellAppPath } from '../paths/application-paths';
import { loginRights, popupRights } from './window-rights';

/** A window's name in the log. */
export const AppWindowLabels = {
  Main: '[MainWindow]',
  Notification: '[NotificationWindow]',
  Login: '[LoginWindow]',
  Files: '[FilesWindow]',
  Unknown: '[UnknownWindow]',
  Devtools: '[DevtoolsWindow]',
} as const;

export type ExecutionEnvironment = 'Citrix' | 'VMware' | 'Non-VDI';

export interface AppWindowOptions extends WindowOptions {
  label?: string;
  /** What its pages may send to the main process. By default nothing. */
  rights?: SenderRights;
  /** The virtual desktops on which the page's calls are redirected to the user's own machine. */
  webRtcRedirectionEnvironments?: readonly ExecutionEnvironment[];
}

export const minimumWindowHeight = 1;

export const mainWindowParameters = (): AppWindowOptions => ({
  width: 1400,
  height: 800,
  minWidth: 700,
  minHeight: 720,
  title: '',
  icon: join(getShellAppPath(), 'assets/images/app-icon.png'),
  frame: false,
  show: false,
  acceptFirstMouse: true,
  rights: allRights,
  page: { bridgeScript: getPreloadPath('preload-host.js'), isolated: true, guests: true, backgroundThrottling: false },
});

export const authWindowParameters = (): AppWindowOptions => ({
  ...mainWindowParameters(),
  frame: true,
  rights: loginRights,
  page: { bridgeScript: getPreloadPath('preload-auth.js'), isolated: true, downloads: false },
});

export const notificationWindowParameters = (): AppWindowOptions => ({
  height: 0,
  title: '',
  frame: false,
  maximizable: false,
  minimizable: false,
  fullScreenable: false,
  movable: false,
  resizable: false,
  closable: false,
  hasShadow: false,
  largerThanScreen: true,
  skipTaskbar: true,
  show: true,
  alwaysOnTop: true,
  transparent: true,
  rights: popupRights,
  // Without throttling, a part of the first card took no clicks in a window that was shown without the focus.
  page: { bridgeScript: getPreloadPath('preload-notifications.js'), isolated: true, backgroundThrottling: true },
});
