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
import type { Messages } from './api/messages';
import type { Session } from './api/session';
import type { Windows } from './api/window';

export type * from './api/application';
export type * from './api/desktop';
export type * from './api/events';
export type * from './api/geometry';
export type * from './api/menu';
export type * from './api/messages';
export type * from './api/page';
export type * from './api/session';
export type * from './api/window';

export declare const app: Application;
export declare const windows: Windows;
export declare const messages: Messages;
export declare const session: Session;
export declare const desktop: Desktop;
