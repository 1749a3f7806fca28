/**
 * The desktop shell: windows, pages and the desktop, over one Chromium. Nothing outside this folder speaks the
 * browser's protocol, and nothing inside it knows the product. The types in `api/` are its documentation.
 *
 * ```ts
 * if (!(await app.lock())) app.exit(0);
 * await app.ready();
 * messages.handle('greet', (_event, name) => `Hello, ${name}`);
 * const window = windows.create({ page: { bridgeScript: join(app.folder('application'), 'preload.js') } });
 * await window.page.load(pathToFileURL(join(app.folder('application'), 'index.html')).href);
 * ```
 */
import type { Application } from './api/application';
import type { Desktop } from './api/desktop';
import type { Session } from './api/session';
import type { Updater } from './api/updater';
import type { Windows } from './api/window';
import { profileFolder } from './application/profile';
import { ShellApplication } from './application/shell-application';
import { folderForProfiles } from './browser/snap';
import { ShellDesktop } from './desktop/shell-desktop';
import { sessionSwitches, session as shellSession, startSession } from './session/session';
import { tests } from './test-channel';
import { ShellUpdater } from './updates/shell-updater';
import { WindowList } from './windows/window-list';
import { WindowOpener } from './windows/window-opener';

export type * from './api/application';
export type * from './api/desktop';
export type * from './api/events';
export type * from './api/geometry';
export type * from './api/guest';
export type * from './api/menu';
export type * from './api/messages';
export type * from './api/page';
export type * from './api/session';
export type * from './api/updater';
export type * from './api/window';

export { isBrowserScheme } from './common/browser-schemes';
export { messages } from './page/messages';
export { unansweredCode } from './updates/failed-starts';

const windowList = new WindowList(tests);
const shellDesktop = new ShellDesktop(tests);

export const windows: Windows = windowList;
export const desktop: Desktop = shellDesktop;
export const session: Session = shellSession;
export const app: Application = new ShellApplication(
  {
    windows: windowList,
    switches: sessionSwitches,
    async start(browser, x) {
      const displays = shellDesktop.screens;
      const opener = new WindowOpener(browser, x, displays);
      await Promise.all([startSession(browser, app, displays, tests), shellDesktop.start(browser.control, x)]);
      shellUpdater.browser = browser.control;
      windowList.start({ browser, opener, displays, fullScreenMaximizes: app.platform === 'win32' });
    },
  },
  tests,
);
shellSession.profileFolder = () => profileFolder(folderForProfiles(app.folder('userData')));
const shellUpdater = new ShellUpdater(app);
export const updater: Updater = shellUpdater;

if (app.platform === 'darwin') shellDesktop.addDock();
if (app.commandLine.includes('--shell-test')) tests.open();
