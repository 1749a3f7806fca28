import type { EventEmitter } from 'node:events';

export interface UpdateFeed {
  /** The address of a folder (`http:`, `https:` or `file:`) that holds a "<channel>.json" for each channel. */
  url: string;
  /** The Ed25519 key that signs the offers, as the `x` of its JWK. Asked for each offer. */
  publicKey(): Promise<string>;
}

export interface UpdateDescription {
  version: string;
  files: { url: string }[];
}

/** Stands for one offer, which may be downloaded again after a cancellation. */
export interface CancellationToken {
  /** Ends the download that runs with this token. */
  cancel(): void;
  /** No further download can start with it. */
  dispose(): void;
}

/** Both members are there when the feed offers a higher version. */
export interface UpdateCheck {
  offer?: UpdateDescription;
  cancellationToken?: CancellationToken;
}

export type UpdaterLogger = Record<'error' | 'warn' | 'info', (message: string) => void>;

/** Unlike the shell's other events, these come without an event object. */
export interface UpdaterEvents {
  /** An offer was refused, or a download failed. The message begins with "net::" when the network is the cause. */
  error: [error: Error, details?: string];
  'update-available': [offer: UpdateDescription];
  'update-not-available': [];
  'download-progress': [progress: { percent: number }];
  'update-downloaded': [];
}

/**
 * Installs signed versions into "versions" in the user-data folder, where the launcher (`#shell/launcher`) finds them.
 * It downloads only when told to, and never writes to the folder that the application was started from. A feed that
 * Node.js can't reach, as behind a company's proxy, is read through the browser.
 */
export interface Updater extends EventEmitter<UpdaterEvents> {
  feed?: UpdateFeed;
  /** By default "latest". */
  channel?: string;
  requestHeaders: Record<string, string>;
  logger?: UpdaterLogger;
  /** A sentence for each installed version that the launcher passed over, because it is damaged or failed to start. */
  readonly passedOver: readonly string[];

  /** Tells the launcher that this version runs. One that keeps ending with an error before is no longer started. */
  confirmStart(): void;
  /** Gives nothing without a feed. Rejects when the feed can't be read. */
  check(): Promise<UpdateCheck | undefined>;
  /** Fetches and verifies the token's offer. While a download runs, a further call joins it. */
  download(token: CancellationToken | undefined): Promise<void>;
  /** Installs the download without a question, quits, and starts again with the arguments: also if the install fails. */
  install(options: { args: readonly string[] }): void;
}
