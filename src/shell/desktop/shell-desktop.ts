/*
 * Answers the application's questions about the desktop and passes on its events. Some answers
 * come from the browser's control extension or the X server, others from values kept with the test
 * channel, whose defaults are set in the constructor. `start` hands over the extension and the X
 * server. Before that the pointer is at 0,0, a shortcut is only recorded, the idle state is
 * "active" unless one is recorded, and a tray can't be made.
 */
import { dirname, resolve } from 'node:path';
import type {
  CaptureOptions,
  CaptureSource,
  Desktop,
  DesktopEvents,
  Display,
  IdleState,
  MediaAccess,
  MediaType,
  Tray,
} from '../api/desktop';
import type { Point, Rectangle } from '../api/geometry';
import { type ControlExtension, unlessClosed } from '../browser/control-extension';
import { listCaptureSources } from '../capture/sources';
import { Emitter } from '../emitter';
import { setApplicationMenu } from '../menu/menus';
import type { TestChannel } from '../test-channel';
import { ShellTray } from '../tray/shell-tray';
import { KeyGrabs } from '../x11/key-grabs';
import type { XServer } from '../x11/x-server';
import { Displays } from './displays';
import { openWithSystem } from './open-with-system';
import { RecordedDock } from './recorded-dock';

/** The browser accepts no shorter time. */
const shortestIdleSeconds = 15;

export class ShellDesktop extends Emitter<DesktopEvents> implements Desktop {
  /**
   * Made before the body of the constructor goes on after `super()`, so `recorded` isn't set yet
   * when Displays is constructed.
   */
  readonly screens = new Displays(this);
  readonly setApplicationMenu = setApplicationMenu;
  dock?: RecordedDock;
  hasTray = false;
  private isLocked = false;
  /**
   * Serves to refuse duplicates and to let tests press a shortcut. The grabs at the X server are
   * kept apart, in `keyGrabs`.
   */
  private readonly shortcuts = new Map<string, () => void>();
  private readonly recorded;
  private control?: ControlExtension;
  private keyGrabs?: KeyGrabs;
  private x?: XServer;

  constructor(private readonly tests: TestChannel) {
    super();
    this.recorded = {
      doNotDisturb: tests.recorded('doNotDisturb', false),
      keyboardLayouts: tests.recorded<string[]>('keyboardLayouts', []),
      compositionEnabled: tests.recorded('compositionEnabled', true),
      mediaAccess: tests.recorded<Partial<Record<MediaType, MediaAccess>>>('mediaAccess', {}),
      userDefaults: tests.recorded<Record<string, string>>('userDefaults', {}),
      idleState: tests.recorded<IdleState | null>('idleState', null),
    };
    // Bound because `raise` reads `this.listeners`, which a plain function call would lose.
    tests.expose('desktop', { raise: this.raise.bind(this) });
    tests.expose('displays', { get: () => this.displays(), set: (displays) => this.screens.pretend(displays) });
    tests.expose('shortcuts', {
      get: () => [...this.shortcuts.keys()],
      raise: (accelerator) => this.shortcuts.get(accelerator)?.(),
    });
  }

  start(control: ControlExtension, x: XServer | undefined): Promise<void> {
    this.control = control;
    this.x = x;
    // The event is only a signal: readLock asks for the state anew, so a recorded idle state
    // counts here too. `start` doesn't wait for the subscription.
    control.listen('chrome.idle.onStateChanged', () => this.readLock().catch(unlessClosed)).catch(unlessClosed);
    this.keyGrabs = x && new KeyGrabs(x);
    return this.screens.start(control, x);
  }

  displays(): Display[] {
    // A copy, so that a caller who changes the result doesn't change what `screens` holds.
    return structuredClone(this.screens.all);
  }

  primaryDisplay(): Display {
    return structuredClone(this.screens.primary);
  }

  displayMatching(rectangle: Rectangle): Display {
    return structuredClone(this.screens.matching(rectangle));
  }

  async cursorPosition(): Promise<Point> {
    const { x = 0, y = 0 } = (await this.x?.pointer()) ?? {};
    // At scale 2 a pointer at 301,200 is reported as 151,100.
    return { x: Math.round(x / this.screens.scale), y: Math.round(y / this.screens.scale) };
  }

  compositionEnabled(): boolean {
    return this.recorded.compositionEnabled.value;
  }

  captureSources(options: CaptureOptions): Promise<CaptureSource[]> {
    return listCaptureSources(this.screens, options);
  }

  mediaAccess(type: MediaType): MediaAccess {
    return this.recorded.mediaAccess.value[type] ?? 'granted';
  }

  async askForMediaAccess(type: MediaType): Promise<boolean> {
    // Nobody is asked: the answer follows from mediaAccess, where a type without a recorded value
    // counts as granted.
    return this.mediaAccess(type) === 'granted';
  }

  async openExternal(url: string): Promise<void> {
    // The scheme has to come first, so `mailto:someone` passes, but `/tmp/a` and `--help` don't.
    // This also keeps options away from xdg-open.
    if (!/^[a-z][a-z0-9+.-]*:/i.test(url)) throw new Error('Only an address with a scheme can be opened.');
    await openWithSystem(url);
  }

  showInFolder(path: string): void {
    // For `/tmp/a/b.txt` this opens `/tmp/a`. The caller gets no promise, so a failure can only be
    // logged.
    const folder = dirname(resolve(path));
    openWithSystem(folder).catch((error: Error) => console.error(`${folder} can't be shown: ${error.message}`));
  }

  async notify(title: string, text: string): Promise<void> {
    // Imported here so that the D-Bus library is loaded only once there is a notice to show.
    const { showSystemNotice } = await import('./system-notice');
    await showSystemNotice(title, text);
  }

  createTray(image: string, name: string): Tray {
    const { control, tests } = this;
    if (!control) throw new Error('A tray icon can be made only after app.ready().');
    const onShown = (isShown: boolean) => {
      // A report that changes nothing raises no event.
      if (isShown === this.hasTray) return;
      this.hasTray = isShown;
      this.raise('tray-changed');
    };
    return new ShellTray(image, { control, tests, name, onShown });
  }

  async registerShortcut(accelerator: string, action: () => void): Promise<boolean> {
    if (this.shortcuts.has(accelerator)) return false;
    // The key is grabbed before it is recorded, so a refused one isn't listed and can be tried
    // again.
    if (this.keyGrabs && !(await this.keyGrabs.grab(accelerator, action))) return false;
    this.shortcuts.set(accelerator, action);
    return true;
  }

  unregisterAllShortcuts(): void {
    this.shortcuts.clear();
    this.keyGrabs?.release();
  }

  async idleState(seconds: number): Promise<IdleState> {
    // Fractions are rounded up before the lower limit applies: 20.1 becomes 21, and 3 becomes 15.
    // The browser is asked only if no idle state is recorded.
    const query = `chrome.idle.queryState(${Math.max(Math.ceil(seconds), shortestIdleSeconds)})`;
    return this.recorded.idleState.value ?? (await this.control?.evaluate<IdleState>(query)) ?? 'active';
  }

  doNotDisturb(): boolean {
    return this.recorded.doNotDisturb.value;
  }

  addDock(): void {
    this.dock = new RecordedDock(this.tests);
  }

  userDefault(key: string): string | undefined {
    return this.recorded.userDefaults.value[key];
  }

  keyboardLayouts(): string[] {
    return this.recorded.keyboardLayouts.value;
  }

  private async readLock(): Promise<void> {
    const isLocked = (await this.idleState(shortestIdleSeconds)) === 'locked';
    // Changes between active and idle end here too. Only a step into or out of "locked" is raised.
    if (isLocked === this.isLocked) return;
    this.isLocked = isLocked;
    this.raise(isLocked ? 'lock-screen' : 'unlock-screen');
  }
}
