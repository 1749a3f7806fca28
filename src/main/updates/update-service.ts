import { catchError, defer, filter, fromEvent, map, type Observable, of, Subscription, switchMap, take } from 'rxjs';
import { PreloadQueries, REFRESH } from '#shared/channels/names';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { BusPayload, BusType } from '#shared/channels/types';
import * as update from '#shared/channels/update';
import type { Logger } from '#shared/logging/prefixed-logger';
import type { ApplicationStartupOptions } from '#shared/startup/startup-options';
import { storageKeys } from '#shared/storage/storage-keys';
import { filterDefined } from '#shared/streams/filter-defined';
import { app, type CancellationToken, type UpdateCheck, type UpdateDescription, updater } from '#shell';
import type { ConfigurationService } from '../deployment/configuration-service';
import { isNetworkError } from '../errors/is-network-error';
import { channels } from '../messaging/channels';
import { argumentsOfNextRun } from '../startup/next-run';
import type { FileStorageService } from '../storage/file-storage-service';
import type { MainWindowService } from '../window/main-window-service';
import type { UpdateAvailabilityCheckerService } from './update-availability-checker-service';
import { getUpdateFeed } from './update-feed';
import { extractErrorReason, isValidUpdate, trimStackTrace } from './update-rules';

/** Quits, installs and starts the new version. */
export type InstallAction = () => Promise<void>;

interface Surroundings {
  mainWindowService: Pick<MainWindowService, 'notification$' | 'notify' | 'reload'>;
  configurationService: Pick<ConfigurationService, 'core'>;
  fileStorageService: Pick<FileStorageService, 'setItem'>;
  startupOptions: Pick<ApplicationStartupOptions, 'updateChannel'>;
  logger: Logger;
}

/** Checks, downloads and installs when the host window asks, and tells it how that goes. */
export class UpdateService {
  private readonly host: Surroundings['mainWindowService'];
  private readonly logger: Logger;
  private readonly subscriptions = new Subscription();
  private cancellationToken?: CancellationToken;
  private runningDownload?: { token?: CancellationToken; watch: Subscription };
  private isDownloaded = false;

  /** For the platform's quit race. Without a verified download, an install would only end the application. */
  readonly updateTriggered$: Observable<InstallAction> = defer(() => this.requests(update.INSTALL)).pipe(
    filter(() => {
      if (!this.isDownloaded) this.logger.warn('[UpdateService] Install request without a download was ignored');
      return this.isDownloaded;
    }),
    map(() => {
      this.surroundings.fileStorageService.setItem(storageKeys.launchedByUpdater, 'true');
      return async () => updater.install({ args: argumentsOfNextRun(app.commandLine.slice(1)) });
    }),
  );

  constructor(
    private readonly surroundings: Surroundings,
    private readonly updateAvailabilityChecker: UpdateAvailabilityCheckerService,
  ) {
    this.host = surroundings.mainWindowService;
    this.logger = surroundings.logger;
  }

  async initialize(): Promise<void> {
    this.subscriptions.add(channels.on(REFRESH, () => this.refresh()));
    this.setUpdateLogger();
    updater.removeAllListeners();
    updater.feed = getUpdateFeed();
    const answer = this.updateAvailabilityChecker.isClientNonUpdatable().then((isOff) => isOff || !updater.feed);
    channels.handle(PreloadQueries.NonUpdatable, () => answer);

    const isNonUpdatable = await answer;
    this.logger.info('Is client non-updatable', { isNonUpdatable });
    if (isNonUpdatable) return;
    this.initializeAutoUpdaterListeners();
    this.listenToHost();
  }

  dispose(): void {
    this.subscriptions.unsubscribe();
    this.endDownloadWatch();
    updater.removeAllListeners();
    updater.logger = undefined;
  }

  private refresh(): void {
    this.logger.info('Received refresh command from render, performing app refresh');
    this.host.reload();
  }

  private setUpdateLogger(): void {
    const at = (level: keyof Logger) => (logMessage: string) => this.logger[level]('[UpdateLogger]', { logMessage });
    updater.logger = { error: at('error'), warn: at('warn'), info: at('info') };
  }

  private initializeAutoUpdaterListeners(): void {
    updater.on('error', (error, details) => this.onError(details || extractErrorReason(error)));
    updater.on('update-available', (offer) => {
      if (!this.isForThisProduct(offer))
        this.host.notify(update.FAILED, 'Update requested for wrong application label');
      else
        this.host.notify(update.CHECK_RESULT, {
          isAvailable: true,
          update: { version: offer.version, channel: updater.channel },
        });
    });
    updater.on('update-not-available', () => this.host.notify(update.CHECK_RESULT, { isAvailable: false }));
    updater.on('download-progress', ({ percent }) => this.host.notify(update.PROGRESS, percent));
    updater.on('update-downloaded', () => {
      this.isDownloaded = true;
      this.host.notify(update.DOWNLOADED);
    });
  }

  private listenToHost(): void {
    const results$ = this.requests(update.CHECK_REQUEST).pipe(
      switchMap(({ payload }) => this.check(payload)),
      filterDefined(),
    );
    for (const subscription of [
      results$.subscribe((result) => this.keepToken(result)),
      this.requests(update.DOWNLOAD).subscribe(() => this.download()),
      this.requests(update.CANCEL).subscribe(({ payload }) => this.cancel(payload.initiator)),
      this.requests(update.CUSTOM_CHANNEL_REQUEST).subscribe(() =>
        this.host.notify(update.CUSTOM_CHANNEL_RESULT, this.surroundings.startupOptions.updateChannel),
      ),
    ]) {
      this.subscriptions.add(subscription);
    }
  }

  private check({ channel, additionalHeaders }: BusPayload<typeof update.CHECK_REQUEST>) {
    updater.channel = channel;
    updater.requestHeaders = { ...updater.requestHeaders, ...additionalHeaders };
    return updater.check().catch((error): UpdateCheck => {
      this.host.notify(update.NETWORK_ERROR, error);
      return {};
    });
  }

  /** Without its token, an offer that was refused can't be downloaded either. */
  private keepToken({ offer, cancellationToken }: UpdateCheck): void {
    this.cancellationToken?.dispose();
    this.cancellationToken = offer && this.isForThisProduct(offer) ? cancellationToken : undefined;
  }

  private download(): void {
    this.endDownloadWatch();
    const token = this.cancellationToken;
    // Only a monitor: what an uncaught exception means for the process is decided elsewhere.
    const watch = fromEvent(process, 'uncaughtExceptionMonitor', (error: unknown) => error)
      .pipe(filter(isNetworkError), take(1))
      .subscribe((error) => {
        this.endDownloadWatch();
        this.host.notify(update.NETWORK_ERROR, error);
      });
    this.runningDownload = { token, watch };
    const ended = updater.download(token);
    watch.add(
      defer(() => ended)
        .pipe(catchError((error) => of(this.logger.error('[UpdateService] Download error', error))))
        .subscribe(() => this.endDownloadWatch()),
    );
  }

  private cancel(initiator: string): void {
    this.logger.warn(`[UpdateService] Update cancelled by ${initiator}`);
    const token = this.runningDownload?.token;
    this.endDownloadWatch();
    if (!token) {
      this.logger.error("[UpdateService] cancellation error, cancellationToken wasn't provided properly");
      return;
    }
    token.cancel();
    this.host.notify(update.CANCELLED);
  }

  private endDownloadWatch(): void {
    this.runningDownload?.watch.unsubscribe();
    this.runningDownload = undefined;
  }

  private onError(reason: string): void {
    const [message = ''] = reason.split('\n');
    updater.logger?.error(trimStackTrace(reason));
    if (isNetworkError(reason)) this.host.notify(update.NETWORK_ERROR, message);
    else if (!reason.includes('Cancelled')) this.host.notify(update.FAILED, message);
  }

  private isForThisProduct({ files: [file] }: UpdateDescription): boolean {
    const { shortName } = this.surroundings.configurationService.core.productInformation;
    return file !== undefined && isValidUpdate(file.url, shortName);
  }

  private requests<Type extends BusType>(type: Type) {
    return this.host.notification$.pipe(ofBusType(type));
  }
}
