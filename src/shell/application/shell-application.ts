/*
 * Runs the application's life: it takes the profile and the display, starts the browser with the
 * collected switches, and ends everything on quit, signal or loss of the browser. Folders,
 * switches and the app id are settled before `ready`, which starts the browser once. Later starts
 * of the program wait in a queue until the application is ready and somebody listens. Quitting
 * goes round through the windows' `closed` events until none is left, and the exit handler then
 * releases the claims, ends the browser and may start a successor.
 */
import type { Server } from 'node:net';
import { release } from 'node:os';
import { join, resolve } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import type { Application, ApplicationEvents, FolderName, LoginItem } from '../api/application';
import type { Listener } from '../api/events';
import type { Browser } from '../browser/browser';
import { BrowserProcess } from '../browser/browser-process';
import { ControlExtension } from '../browser/control-extension';
import { folderForProfiles } from '../browser/snap';
import { type Switch, Switches } from '../browser/switches';
import { isBrowserScheme } from '../common/browser-schemes';
import { Emitter } from '../emitter';
import { createFolder } from '../files/create-folder';
import type { TestChannel } from '../test-channel';
import type { WindowList } from '../windows/window-list';
import { XServer } from '../x11/x-server';
import { DesktopEntries } from './desktop-entries';
import { readIfThere, startScript, systemFolders } from './folders';
import { lockInstance } from './instance-lock';
import { ProcessMeter } from './process-meter';
import { takeProfile } from './profile';
import { startCopy } from './start-copy';

type Manifest = { productName?: string; version?: string };

const hangingAfterMs = 15_000;

/** The rest of the shell, which the application starts. */
export interface Facilities {
  windows: WindowList;
  /**
   * Asked for once, just before the browser starts.
   */
  switches(): Switch[];
  /** @param x Undefined without a display. */
  start(browser: Browser, x: XServer | undefined): Promise<void>;
}

export class ShellApplication extends Emitter<ApplicationEvents> implements Application {
  readonly shellVersion = '1.0.0';
  readonly commandLine = [process.execPath, ...process.argv.slice(2)];
  readonly platform = this.commandLine.includes('--shell-platform=darwin') ? 'darwin' : 'win32';
  readonly systemVersion = release();

  private readonly chosenFolders: { userData?: string; logs?: string } = {};
  private readonly switches = new Switches();
  private readonly meter = new ProcessMeter();
  private readonly claims: Server[] = [];
  private readonly schemes = new Set<string>();
  /**
   * Starts of the program that have not been passed on yet; their `confirm` is called when they
   * are.
   */
  private readonly furtherStarts: { commandLine: string[]; confirm(): void }[] = [];
  private readonly keptEnvironment = new Map<string, string>();
  /**
   * Set before the quit begins, so that a browser that goes down with the session isn't reported
   * as lost.
   */
  private isEndedBySignal = false;
  private loginItemOfTest: Partial<LoginItem> = {};
  private starting?: Promise<void>;
  private browser?: BrowserProcess;
  private isReady = false;
  private quitting = false;
  private afterClose?: NodeJS.Immediate;
  private knownManifest?: Manifest;
  private knownLocale?: string;
  private successor?: readonly string[];

  constructor(
    private readonly facilities: Facilities,
    private readonly tests: TestChannel,
  ) {
    super();
    facilities.windows.on('closed', () => this.windowClosed());
    // Exposed as live functions, so a test sees the app id and the schemes as they are when it
    // asks.
    tests.expose('app', {
      get: () => ({ appId: facilities.windows.appId, schemes: [...this.schemes] }),
      raise: this.raise.bind(this),
    });
    tests.expose('loginItem', { get: () => this.loginItem(), set: (item) => (this.loginItemOfTest = item) });
  }

  get name(): string {
    return this.manifest.productName ?? 'Application';
  }

  get version(): string {
    return this.manifest.version ?? '0.0.0';
  }

  get locale(): string {
    // `baseName` drops Unicode extensions: "en-US-u-nu-latn" becomes "en-US".
    this.knownLocale ??= new Intl.Locale(Intl.NumberFormat().resolvedOptions().locale).baseName;
    return this.knownLocale;
  }

  folder(name: FolderName): string {
    if (name === 'userData') return this.chosenFolders.userData ?? this.defaultUserData;
    // Without a folder of their own, the logs follow the user data, even when that is moved later.
    if (name === 'logs') return this.chosenFolders.logs ?? join(this.folder('userData'), 'logs');
    return systemFolders[name]();
  }

  setFolder(name: 'userData' | 'logs', path: string): void {
    this.chosenFolders[name] = resolve(path);
  }

  addSwitch(name: string, value?: string): void {
    // The switches are turned into arguments once, so a later one would have no effect.
    if (this.starting) throw new Error(`The switch "${name}" comes too late: the browser has been started.`);
    this.switches.add(name, value);
  }

  override on<Name extends keyof ApplicationEvents>(name: Name, listener: Listener<ApplicationEvents[Name]>): this {
    super.on(name, listener);
    // Starts that came before there was a listener are delivered now, but only after the caller's
    // current code has finished.
    if (name === 'second-instance') setImmediate(() => this.tellFurtherStarts());
    return this;
  }

  async lock(): Promise<boolean | undefined> {
    // The lock lies in the folder that is the user data at this moment, so `setFolder` has to come
    // first.
    const lock = await this.inFolder(this.folder('userData'), (folder) =>
      lockInstance(folder, this.commandLine, (commandLine, confirm) => {
        this.furtherStarts.push({ commandLine, confirm });
        this.tellFurtherStarts();
      }),
    );
    // Held until the exit handler closes it.
    if (lock) this.claims.push(lock);
    // A server becomes true; a falsy result reaches the caller unchanged.
    return lock && true;
  }

  ready(meanwhile?: () => Promise<unknown>): Promise<void> {
    // Later calls get the same promise, also when it has failed, and their `meanwhile` is not
    // called.
    this.starting ??= this.start(meanwhile);
    return this.starting;
  }

  quit(): void {
    // A listener for `before-quit` can stop the quit here, before any window is asked. While
    // windows are closing, another call does nothing.
    if (!this.quitting && this.raise('before-quit')) this.continueQuit();
  }

  exit(code = 0): never {
    process.exit(code);
  }

  relaunch({ args }: { args: readonly string[] }): void {
    // Nothing starts yet: the copy is made when this process exits, so the caller still has to
    // quit. Node's own options go before the script, the given arguments after it.
    this.successor = [...process.execArgv, startScript(), ...args];
    this.watchExit();
  }

  processes() {
    return this.meter.measure(this.browser?.connection.browser);
  }

  keepEnvironment(name: string, value: string): void {
    // These variables go into the commands of the desktop entries, which don't run in this
    // process's environment.
    this.keptEnvironment.set(name, value);
  }

  claimScheme(name: string): boolean {
    // "my-app" and "web+notes" fit; "1app", "my app" and "my-app:" don't, nor does a scheme of the
    // browser's.
    if (!/^[a-z][a-z0-9+.-]*$/i.test(name) || isBrowserScheme(name)) return false;
    try {
      this.desktopEntries.claimScheme(name.toLowerCase());
    } catch {
      return false;
    }
    // Recorded only after the desktop entry succeeded, and in the given spelling, while the entry
    // gets lower case.
    this.schemes.add(name);
    return true;
  }

  loginItem(): LoginItem {
    const enabled = this.desktopEntries.startsAtLogin();
    // `undefined` means there is no entry, so the list is empty. An entry that is switched off is
    // listed with `enabled: false`. What a test has set overrides all of it.
    const launchItems = enabled === undefined ? [] : [{ name: this.name, enabled }];
    return { openAtLogin: enabled === true, wasOpenedAtLogin: false, launchItems, ...this.loginItemOfTest };
  }

  setLoginItem({ openAtLogin, args = [] }: { openAtLogin: boolean; args?: readonly string[] }): void {
    this.desktopEntries.setStartAtLogin(openAtLogin, args);
  }

  setAppId(id: string): void {
    this.facilities.windows.appId = id;
  }

  focus(): void {
    const { windows } = this.facilities;
    // Falls back to the first window that is on the screen, and does nothing if there is none.
    const window = windows.focused() ?? windows.all().find(({ visible, minimized }) => visible && !minimized);
    window?.focus();
  }

  private async start(meanwhile?: () => Promise<unknown>): Promise<void> {
    // Registered before anything is claimed, so that a start that fails halfway still releases
    // what it took.
    this.watchExit();
    const quit = () => {
      this.isEndedBySignal = true;
      this.quit();
    };
    // The same signal again ends a process that doesn't want to.
    process.once('SIGINT', quit).once('SIGTERM', quit);
    // But a terminal that closes sends its own twice, and then nobody is left to end what hangs.
    process.on('SIGHUP', () => {
      // `unref` keeps this timer from holding up a process that could end sooner.
      setTimeout(() => this.exit(1), hangingAfterMs).unref();
      if (!this.isEndedBySignal) quit();
    });
    const { CHROMIUM_PATH } = process.env;
    // A path is made absolute, because a desktop entry may start in another working directory. A
    // bare name such as "chromium" stays as it is.
    if (CHROMIUM_PATH)
      this.keepEnvironment('CHROMIUM_PATH', CHROMIUM_PATH.includes('/') ? resolve(CHROMIUM_PATH) : CHROMIUM_PATH);
    const profiles = folderForProfiles(this.folder('userData'));
    // Neither needs the other, so the profile and the display are awaited together.
    const [profile, x] = await Promise.all([this.inFolder(profiles, takeProfile), XServer.connect()]);
    this.claims.push(profile.claim);

    const { switches } = this;
    switches.addLogging(this.commandLine);
    switches.add('user-data-dir', profile.folder);
    // Chromium refuses to start as root while its sandbox is on.
    if (process.getuid?.() === 0) switches.add('no-sandbox');
    // With port 0 the browser picks a free one and writes it to `DevToolsActivePort`, which is
    // read further down.
    if (this.tests.isOpen) switches.add('remote-debugging-port', '0');
    if (x) {
      switches.add('ozone-platform', 'x11');
    } else {
      switches.add('headless', 'new');
      switches.add('screen-info', '{1600x1000}');
      const { DISPLAY } = process.env;
      const reason = DISPLAY ? `The display ${DISPLAY} can't be reached` : 'No display';
      console.error(
        `${reason}, so the windows run headless. To look at them, set DISPLAY, or start with --shell-test and give chrome://inspect the port in ${join(profile.folder, 'DevToolsActivePort')}.`,
      );
    }
    for (const [name, value] of this.facilities.switches()) switches.add(name, value);
    // An id that was set before the start wins over the name.
    this.facilities.windows.appId ??= this.name;

    this.browser = new BrowserProcess(switches.toArguments(), {
      showOutput: this.commandLine.includes('--enable-logging'),
    });
    const { connection } = this.browser;
    const { ended } = this.browser;
    let lost = ended;
    // Called before the browser is awaited, so that both go on at the same time.
    const prepared = Promise.resolve(meanwhile?.());
    // Its failure counts only once the browser runs.
    prepared.catch(() => {});
    await this.browser.startedBy(async () => {
      const control = await ControlExtension.load(connection, profile.extensionFolder);
      // A browser that ends takes the extension along, and is then the better reason.
      lost = Promise.race([ended, control.lost.then((reason) => delay(500, reason))]);
      await this.facilities.start({ connection, control, profileFolder: profile.folder }, x);
    });
    // Attached only once the start is through, so `browser-lost` is never raised before that.
    void lost.then((reason) => this.browserLost(reason, x !== undefined));
    await prepared;

    this.tests.expose('browser', {
      get: () => ({
        pid: process.pid,
        userData: this.folder('userData'),
        profile: profile.folder,
        debuggingPort: Number.parseInt(readIfThere(join(profile.folder, 'DevToolsActivePort')) ?? '', 10),
      }),
    });
    // After those who await `ready` have had their turn to listen.
    setImmediate(() => {
      this.isReady = true;
      this.tellFurtherStarts();
    });
  }

  /** When the user's session ends, the browser goes with it: nothing is to come back then, least of all headless. */
  private async browserLost(reason: string, hadDisplay: boolean): Promise<void> {
    // After a signal the answer is known and no connection is tried. Otherwise a display that was
    // there and can't be reached any more means that the session is over.
    const sessionEnds = this.isEndedBySignal || (hadDisplay && !(await XServer.connect()));
    // A listener that makes `raise` return false takes over, and the process stays alive without
    // its browser. At the end of a session nobody is asked.
    if (!sessionEnds && !this.raise('browser-lost', reason)) return;
    console.error(reason);
    this.exit(1);
  }

  /** They wait for a listener: one of them may bring a link. */
  private tellFurtherStarts(): void {
    // Called when a start arrives, when a listener is added and when the application gets ready;
    // whichever comes last empties the queue.
    if (!this.isReady || !this.isHeard('second-instance')) return;
    // `splice(0)` empties the queue before the first listener runs, so no start is told twice,
    // even if a listener leads back here.
    for (const { commandLine, confirm } of this.furtherStarts.splice(0)) {
      confirm();
      this.startedAgain(commandLine);
    }
  }

  /** macOS starts no second copy: it hands over the link, or tells of a click on the icon. */
  private startedAgain(commandLine: string[]): void {
    this.raise('second-instance', commandLine);
    if (this.platform !== 'darwin') return;
    const link = commandLine.slice(1).find((argument) => URL.canParse(argument));
    if (link) this.raise('open-url', link);
    else this.raise('activate');
  }

  /** Looks a moment later, because a window that is replaced at once wasn't the last. */
  private windowClosed(): void {
    // Several windows that close in one turn lead to a single look.
    clearImmediate(this.afterClose);
    this.afterClose = setImmediate(() => {
      if (this.quitting) this.continueQuit();
      else if (this.facilities.windows.all().length === 0) this.quit();
    });
  }

  private continueQuit(): void {
    clearImmediate(this.afterClose);
    const windows = this.facilities.windows.all();
    // `every` stops at the first window that refuses, which calls off the quit. Otherwise each
    // `closed` event leads back here, and windows that still exist are asked again.
    this.quitting = windows.length > 0 && windows.every((window) => window.close());
    // Reached with no window left; `will-quit` is the last chance to stay.
    if (windows.length === 0 && this.raise('will-quit')) this.exit(0);
  }

  private watchExit(): void {
    // Both `start` and `relaunch` come here, and taking the listener off first keeps it from
    // running twice. An exit handler can do synchronous work only.
    process.off('exit', this.leave).on('exit', this.leave);
  }

  /** The locks go first, so that a start during these last moments becomes the owner instead of talking to us. */
  private readonly leave = (): void => {
    for (const claim of this.claims.reverse()) claim.close();
    this.browser?.end();
    // Last, so that the copy doesn't meet this process's claims.
    if (this.successor) startCopy(this.successor);
  };

  private async inFolder<Result>(folder: string, work: (folder: string) => Promise<Result>): Promise<Result> {
    try {
      createFolder(folder);
      return await work(folder);
    } catch (cause) {
      const { code } = cause as NodeJS.ErrnoException;
      // Errors without a code don't come from the system, so the advice about permissions and
      // space wouldn't fit them.
      if (!code) throw cause;
      throw new Error(`The folder ${folder} can't be written (${code}). Check its permissions and free space.`, {
        cause,
      });
    }
  }

  private get manifest(): Manifest {
    // Read once. Without the file, the name and version fall back to their defaults, and the name
    // also decides the default user-data folder.
    this.knownManifest ??= JSON.parse(
      readIfThere(join(this.folder('application'), 'package.json')) ?? '{}',
    ) as Manifest;
    return this.knownManifest;
  }

  private get defaultUserData(): string {
    return join(this.folder('appData'), this.name);
  }

  /** What the desktop starts must find this instance, so it gets the switch whose value named the user-data folder. */
  get startCommand(): string[] {
    const userData = this.folder('userData');
    const userDataArguments = this.commandLine.flatMap((argument, index) => {
      // With user data in "/tmp/a", both "--data=/tmp/a" and "--data" followed by "/tmp/a" yield
      // "--data=/tmp/a". A value that leads elsewhere is left out.
      const [, name, value = this.commandLine[index + 1]] = /^(--[^=]+)(?:=(.*))?$/s.exec(argument) ?? [];
      return name && value && resolve(this.defaultUserData, value) === userData ? [`${name}=${value}`] : [];
    });
    return [process.execPath, startScript(), ...userDataArguments];
  }

  private get desktopEntries(): DesktopEntries {
    // Put together at every use, so it reflects the variables and folders of that moment. With
    // CHROMIUM_PATH kept as "/opt/chromium", the command begins with "env
    // CHROMIUM_PATH=/opt/chromium", followed by Node.js and the script.
    const settings = [...this.keptEnvironment].map(([name, value]) => `${name}=${value}`);
    return new DesktopEntries(this.name, [...(settings.length > 0 ? ['env', ...settings] : []), ...this.startCommand]);
  }
}
