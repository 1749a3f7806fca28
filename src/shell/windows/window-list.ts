/*
 * Makes the application's windows, numbers them from 1 and keeps each in a map until its
 * surroundings report it closed. start() has to supply the surroundings before create() works.
 * Each window is also exposed on the test channel, where a raised event goes through raiseAsUser
 * so that it acts like the user's own deed.
 */
import type { Page, PageId } from '../api/page';
import type { WindowEvents, WindowId, WindowOptions, Windows } from '../api/window';
import { Emitter } from '../emitter';
import { guests, pages } from '../page/pages';
import type { TestChannel } from '../test-channel';
import { PageWindow, type WindowSurroundings } from './page-window';

export class WindowList extends Emitter<{ closed: [] }> implements Windows {
  /** For windows made from now on. */
  appId?: string;
  private readonly windows = new Map<WindowId, PageWindow>();
  private surroundings?: Omit<WindowSurroundings, 'onClosed'>;
  private lastId = 0;

  constructor(private readonly tests: TestChannel) {
    super();
    tests.expose('windows', { get: () => this.all().map((window) => window.report()) });
  }

  start(surroundings: Omit<WindowSurroundings, 'onClosed'>): void {
    this.surroundings = surroundings;
  }

  create(options: WindowOptions = {}): PageWindow {
    if (!this.surroundings) throw new Error('A window can be made only after app.ready().');
    const id = ++this.lastId;
    // Must not run while PageWindow is being constructed: conceal gets its value only further
    // down, and reading it earlier throws.
    const onClosed = () => {
      // Gone from the map before closed is raised, so a listener that calls all() finds an empty
      // list after the last window.
      this.windows.delete(id);
      conceal();
      this.raise('closed');
    };
    const window = new PageWindow(id, options, this.appId ?? '', { ...this.surroundings, onClosed });
    this.windows.set(id, window);
    const conceal = this.tests.expose(`window.${id}`, {
      get: () => window.report(),
      set: (bounds) => window.setBounds(bounds),
      raise: (event) => raiseAsUser(window, event),
    });
    return window;
  }

  all(): PageWindow[] {
    return [...this.windows.values()];
  }

  /** The window that is losing the focus learns of it a moment later, hence the latest. */
  focused(): PageWindow | undefined {
    // Of two that claim the focus since 100 and 250, the one with 250 wins; with none the result
    // is undefined.
    return this.all()
      .filter((window) => window.focused)
      .sort((a, b) => b.focusedAt - a.focusedAt)[0];
  }

  byId(id: WindowId): PageWindow | undefined {
    return this.windows.get(id);
  }

  pageById(id: PageId): Page | undefined {
    return pages.get(id) ?? guests.get(id);
  }
}

/** Where the event stands for something that the user does to the window, that is done, so that its state agrees. */
function raiseAsUser(window: PageWindow, event: keyof WindowEvents): boolean {
  if (event === 'close') return window.close();
  const { visible, focused, minimized, maximized } = window;
  const possible = {
    focus: visible && !focused,
    blur: focused,
    minimize: !minimized,
    restore: minimized,
    maximize: !maximized,
    unmaximize: maximized,
  };
  const deed = event as keyof typeof possible;
  // False for a deed that would change nothing, such as minimize on a minimized window, and
  // undefined for events outside the table, such as move. Both are merely raised.
  if (!possible[deed]) return window.raise(event);
  window[deed]();
  return true;
}
