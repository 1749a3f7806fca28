import type { EventSource } from './events';

/** The flavour that runs. Linux runs "win32"; `--shell-platform=darwin` chooses the other. */
export type PlatformName = 'win32' | 'darwin';

/**
 * | name          | folder                                                               |
 * | ------------- | -------------------------------------------------------------------- |
 * | `appData`     | the system's folder for the data of all the user's applications      |
 * | `userData`    | this application's data, by default named after it inside `appData`  |
 * | `logs`        | by default "logs" inside `userData`                                  |
 * | `temp`        | the system's temporary folder                                        |
 * | `downloads`   | the user's downloads                                                 |
 * | `program`     | where the running executable lies                                    |
 * | `application` | where the main script, its manifest, bridge scripts and pages lie    |
 */
export type FolderName = 'appData' | 'userData' | 'logs' | 'temp' | 'downloads' | 'program' | 'application';

export interface ProcessInfo {
  pid: number;
  /** "main" for this process, else the browser's name for the kind, such as "renderer". */
  type: string;
  /** Since the previous call. */
  cpuPercent: number;
  workingSetKb: number;
}

export interface LoginItem {
  openAtLogin: boolean;
  wasOpenedAtLogin: boolean;
  launchItems: { name: string; enabled: boolean }[];
}

export interface ApplicationEvents {
  /**
   * A further start found the lock taken. Its command line has the form of `commandLine`, and is untrusted. While nobody
   * listens it waits: for a listener, or to take over when this application ends.
   */
  'second-instance': [commandLine: string[]];
  /** *Cancelable.* A quit begins; no window has been asked to close yet. */
  'before-quit': [];
  /** *Cancelable.* All windows are closed and the process is about to end. */
  'will-quit': [];
  /** *Cancelable.* The browser has ended or can no longer be steered. Unless prevented, the process ends with code 1. */
  'browser-lost': [reason: string];
  'child-process-gone': [details: { type: string; reason: string; exitCode: number }];
  activate: [];
  /** *Cancelable.* macOS hands over a link of a claimed scheme. */
  'open-url': [address: string];
}

/**
 * The life of the application. Importing the shell starts nothing: folders, switches and the lock come first,
 * then `ready()` starts the browser.
 */
export interface Application extends EventSource<ApplicationEvents> {
  /** `productName` of the manifest beside the main script. */
  readonly name: string;
  /** `version` of that manifest. */
  readonly version: string;
  readonly shellVersion: string;
  readonly platform: PlatformName;
  /** The operating system's release. */
  readonly systemVersion: string;
  /** The system's language as a tag, such as "de-DE". */
  readonly locale: string;
  /** The executable, then the application's own arguments. The runtime's options and the script are not among them. */
  readonly commandLine: readonly string[];
  /** What starts this program on this user-data folder. */
  readonly startCommand: readonly string[];

  folder(name: FolderName): string;
  /** Only before `lock` and `ready`: both depend on the user-data folder. */
  setFolder(name: 'userData' | 'logs', path: string): void;

  /** Adds a switch, named without dashes, to the browser's command line. Only before `ready`. */
  addSwitch(name: string, value?: string): void;

  /**
   * Becomes the one instance of the user-data folder. False: another is, and it has been handed `commandLine`.
   * Undefined: another is, and doesn't answer. End with `unansweredCode` then, which isn't held against an update.
   */
  lock(): Promise<boolean | undefined>;

  /**
   * Starts the browser at the first call, and resolves once windows can be made. Rejects with a message meant for
   * the user when the browser is missing or fails, or the user-data folder can't be written.
   * @param meanwhile Runs while the browser starts, and is waited for too: the moment to load the rest of the program.
   */
  ready(meanwhile?: () => Promise<unknown>): Promise<void>;

  /** Raises before-quit, asks every window to close, raises will-quit, ends with code 0. Closing the last window quits too. */
  quit(): void;
  /** Ends the browser and the process without asking anybody or raising anything. Doesn't return. */
  exit(code?: number): void;
  /** Has a new copy start once this one and its browser have ended. */
  relaunch(options: { args: readonly string[] }): void;

  /** The main process and those of the browser. */
  processes(): Promise<ProcessInfo[]>;

  /** The desktop starts the application, at login or for a link, with this variable set. */
  keepEnvironment(name: string, value: string): void;

  /** Makes this application the system's handler of a scheme. Its links arrive as second-instance or open-url. */
  claimScheme(name: string): boolean;

  loginItem(): LoginItem;
  setLoginItem(settings: { openAtLogin: boolean; args?: readonly string[] }): void;

  /** The id under which the taskbar groups the application's windows. */
  setAppId(id: string): void;
  /** Brings the application to the foreground. */
  focus(): void;
}
