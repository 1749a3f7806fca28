/*
 * Brings an application from a feed's channel file to an installed newer version, in three steps
 * that depend on each other. `check` verifies what the channel offers and puts it into a token,
 * `download` takes that token and keeps the verified files in memory, and `install` writes them to
 * disk and relaunches. A refused offer or a failed download is also emitted as `error`, if
 * somebody listens.
 */
import { EventEmitter } from 'node:events';
import type { Application } from '../api/application';
import type { CancellationToken, UpdateCheck, UpdateFeed, Updater, UpdaterEvents, UpdaterLogger } from '../api/updater';
import type { ControlExtension } from '../browser/control-extension';
import { type Launch, launchKey } from './failed-starts';
import { readFromFeed } from './feed-reader';
import { defaultChannel, type Offer, verifyOffer, verifyPackage } from './verify';
import { installVersion, removeLeftovers, versionsFolder } from './versions';

const maxChannelFileBytes = 64 * 1024;
/** Who is offline has waited for Node.js already. A package may take longer, as a company's proxy looks through it. */
const browserLimitMs = 5000;

class OfferToken implements CancellationToken {
  download?: AbortController;

  constructor(public offer?: Offer) {}

  cancel(): void {
    // Calls that joined one download share its controller, so this stops it for all of them. Once
    // the download has ended, it does nothing.
    this.download?.abort(new Error('Cancelled'));
  }

  dispose(): void {
    this.offer = undefined;
  }
}

export class ShellUpdater extends EventEmitter<UpdaterEvents> implements Updater {
  feed?: UpdateFeed;
  channel?: string;
  requestHeaders: Record<string, string> = {};
  logger?: UpdaterLogger;
  /** Once it runs. */
  browser?: ControlExtension;
  /**
   * An aborted controller stands for a download that is over, whether it was cancelled, failed or
   * succeeded.
   */
  private running?: { controller: AbortController; ended: Promise<void> };
  /** In memory, so that what is installed is what was verified. */
  private downloaded?: { version: string; files: Record<string, Uint8Array> };

  constructor(private readonly app: Pick<Application, 'name' | 'version' | 'folder' | 'relaunch' | 'quit'>) {
    super();
  }

  get passedOver(): readonly string[] {
    return this.launch?.passedOver ?? [];
  }

  confirmStart(): void {
    this.launch?.confirm();
  }

  /**
   * Without a feed the result is undefined. An unreadable feed rejects, while a refused offer is
   * reported and gives an empty object, as does having nothing newer.
   */
  async check(): Promise<UpdateCheck | undefined> {
    const { feed } = this;
    if (!feed) return undefined;
    const channel = this.channel || defaultChannel;
    this.logger?.info(`Checking for an update on the channel ${channel}`);
    // Without the added slash, the last part of the feed's path would be replaced: `/updates` must
    // give `/updates/latest.json`, not `/latest.json`. The encoding keeps a slash in the channel's
    // name from adding a folder.
    const url = new URL(`${encodeURIComponent(channel)}.json`, feed.url.replace(/\/?$/, '/'));
    const { requestHeaders: headers, browser } = this;
    const channelFile = await readFromFeed(url, { headers, browser, browserLimitMs, maxBytes: maxChannelFileBytes });

    let offer: Offer | undefined;
    try {
      // An empty channel file counts as no offer, not as a malformed one.
      if (channelFile.length > 0) offer = verifyOffer(String(channelFile), await feed.publicKey(), this.app, channel);
      offer &&= { ...offer, url: packageAddress(offer.url, url) };
    } catch (error) {
      this.report(error);
      return {};
    }
    if (!offer) {
      this.emit('update-not-available');
      return {};
    }
    this.logger?.info(`Version ${offer.version} is offered`);
    const description = { version: offer.version, files: [{ url: offer.url }] };
    this.emit('update-available', description);
    return { offer: description, cancellationToken: new OfferToken(offer) };
  }

  async download(token: CancellationToken | undefined): Promise<void> {
    if (!(token instanceof OfferToken) || !token.offer) throw this.report(new Error('No update has been offered'));
    if (!this.running || this.running.controller.signal.aborted) {
      const controller = new AbortController();
      // The abort at the end cancels nothing any more. It marks the download as over, so that the
      // next call starts a new one instead of getting the old promise.
      const ended = this.fetchPackage(token.offer, controller.signal).finally(() => controller.abort());
      this.running = { controller, ended };
    }
    token.download = this.running.controller;
    return this.running.ended;
  }

  install({ args }: { args: readonly string[] }): void {
    if (!this.downloaded) throw new Error('No update has been downloaded');
    const { version, files } = this.downloaded;
    const folder = versionsFolder(this.app.folder('userData'));
    try {
      // The order matters: installing creates the folder that `removeLeftovers` lists, and may set
      // a damaged version aside under a name that it then removes. A failure is only logged, and
      // the application relaunches all the same.
      installVersion(folder, version, files);
      removeLeftovers(folder, this.app.version);
    } catch (error) {
      console.error(`The update to ${version} could not be completed in ${folder}: ${error}`);
    }
    this.app.relaunch({ args });
    this.app.quit();
  }

  /** Absent when something else than the launcher has started the application. */
  private get launch(): Launch | undefined {
    return Reflect.get(globalThis, launchKey);
  }

  private async fetchPackage(offer: Offer, signal: AbortSignal): Promise<void> {
    const url = new URL(offer.url);
    // The headers may identify the user, and are meant for the feed alone.
    const isFeed = url.origin === new URL(this.feed?.url ?? url).origin;
    // Below zero, so that 0 percent is emitted, too. Of 2000 bytes, the first 10 give 0, the next
    // 5 nothing new, and byte 20 gives 1.
    let reported = -1;
    const onProgress = (received: number) => {
      const percent = Math.floor((100 * received) / offer.size);
      if (percent > reported && !signal.aborted) this.emit('download-progress', { percent });
      reported = percent;
    };
    try {
      const headers = isFeed ? this.requestHeaders : {};
      const { browser } = this;
      const bytes = await readFromFeed(url, { headers, maxBytes: offer.size, signal, onProgress, browser });
      // A cancellation may come after the last byte. Nothing must be kept then, or `install` would
      // find it.
      signal.throwIfAborted();
      this.downloaded = { version: offer.version, files: verifyPackage(bytes, offer) };
    } catch (error) {
      throw this.report(error);
    }
    this.logger?.info(`Version ${offer.version} is downloaded and verified`);
    this.emit('update-downloaded');
  }

  /** An emitter would throw the error if nobody listens. */
  private report(error: unknown): unknown {
    if (this.listenerCount('error') > 0) this.emit('error', error as Error, (error as Error).message);
    return error;
  }
}

/** The signature doesn't cover the address, so a feed on the web may not point at this machine's files. */
function packageAddress(address: string, channelFile: URL): string {
  // A relative address is resolved against the channel file's. A channel file read from disk may
  // thus name a package on disk, but one from the web only a package on the web.
  const { protocol, href } = new URL(address, channelFile);
  if (protocol !== channelFile.protocol && protocol !== 'https:')
    throw new Error("The package's address is not allowed");
  return href;
}
