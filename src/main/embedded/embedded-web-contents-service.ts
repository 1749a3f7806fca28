import { firstValueFrom, Subscription, tap, timeout } from 'rxjs';
import { withoutQuery } from '#shared/addresses/without-query';
import { WebViewCommands } from '#shared/channels/names';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import type { WebViewRegistration } from '#shared/channels/types';
import { webviewInitialNavigationUrl } from '#shared/channels/web-view';
import { createPrefixedLogger, type Logger } from '#shared/logging/prefixed-logger';
import { storageKeys } from '#shared/storage/storage-keys';
import { type Guest, type GuestAttributes, type GuestSettings, type PageId, type ShellEvent, session } from '#shell';
import { openExternal } from '../links/external-links';
import { hasTrackingWindow, trackWindow, untrackWindow } from '../logging/window-registry';
import { channels } from '../messaging/channels';
import { getPreloadPath } from '../paths/application-paths';
import type { FileStorageService } from '../storage/file-storage-service';
import { logFailure } from '../subscriptions/log-failure';
import { shellEvents } from '../subscriptions/shell-events';
import type { AppWindow } from '../window/app-window';
import type { MainWindowService } from '../window/main-window-service';

const closeTimeOutMs = 60_000;

function overrideSecuritySettings(settings: GuestSettings, attributes: GuestAttributes): void {
  settings.systemAccess = false;
  settings.systemAccessInWorkers = false;
  settings.systemAccessInFrames = false;
  settings.insecureContent = false;
  attributes.disableWebSecurity = false;
  attributes.remoteObjects = false;
  attributes.systemAccess = false;
  attributes.systemAccessInFrames = false;
}

/** Guards the web views of the main window: which may attach, what they may open, and how they end. */
export class EmbeddedWebContentsService {
  private readonly logger: Logger;
  private readonly subscriptions = new Subscription();
  private readonly allowedUrls = new Set([webviewInitialNavigationUrl]);
  /** An id in a message can name only one of these, never a window's own page. */
  private readonly attached = new Map<PageId, Guest>();
  private readonly registered = new Set<Guest>();
  /** Also stored: a user may quit without signing out, and the next one must not find their data. */
  private readonly partitionsToClearCookiesOnLogout = new Set<string>();
  private readonly partitionsInClearing = new Set<string>();

  constructor(
    private readonly mainWindowService: MainWindowService,
    private readonly fileStorageService: FileStorageService,
    private readonly baseLogger: Logger,
    private readonly openDevTools: boolean,
  ) {
    this.logger = createPrefixedLogger('[EmbeddedWebContentsService]', baseLogger);
  }

  /** `UnregisterWebView` needs no listener: each web view's navigations are watched here. */
  initialize(): void {
    const { mainWindowService, logger } = this;
    const subscriptions = [
      channels.on(WebViewCommands.AllowWebViewUrl, (_event, url) => this.allowedUrls.add(url)),
      channels.on(WebViewCommands.RegisterWebView, (_event, registration) => this.register(registration)),
      channels.on(WebViewCommands.RegisterCleanablePartition, (_event, name) => {
        this.partitionsToClearCookiesOnLogout.add(name);
        this.storePartitions();
      }),
      this.fileStorageService.getObject(storageKeys.cleanablePartitions).subscribe((stored) => {
        for (const name of Array.isArray(stored) ? stored : []) this.partitionsToClearCookiesOnLogout.add(String(name));
      }),
      channels.handle(WebViewCommands.CloseWebView, (_event, id) => this.closeGracefully(id)),
      mainWindowService
        .switchFromWindow((window) => window.willAttachWebView$)
        .subscribe(({ event }) => this.willAttach(...event)),
      mainWindowService
        .switchFromWindow((window) => window.didAttachWebView$)
        .pipe(
          tap(({ event: [, guest], sender }) => this.didAttach(guest, sender)),
          logFailure(logger, 'didAttachWebView$ pipe error'),
        )
        .subscribe(),
      mainWindowService.notification$
        .pipe(ofBusType(NotificationConstants.authenticationOnAuthenticating))
        .subscribe(() => this.clearCookiesOnLogout()),
    ];
    for (const subscription of subscriptions) this.subscriptions.add(subscription);
  }

  dispose(): void {
    this.subscriptions.unsubscribe();
    for (const guest of this.registered) this.closeWebContent(guest);
  }

  private willAttach(event: ShellEvent, settings: GuestSettings, attributes: GuestAttributes): void {
    const src = withoutQuery(attributes.src);
    if (!this.allowedUrls.has(attributes.src)) {
      event.preventDefault();
      this.logger.error('Prevented attemp to attach not registered webview', src);
      return;
    }
    this.logger.info('will attach webview', withoutQuery(settings.preferences.replace(/^src=/, '')));
    overrideSecuritySettings(settings, attributes);
    this.logger.info('webview params', { ...attributes, src });
    settings.bridgeScript = getPreloadPath('preload-webview.js');
    this.logger.info('connect preload script', settings.bridgeScript);
  }

  private didAttach(guest: Guest, window: AppWindow): void {
    this.attached.set(guest.id, guest);
    channels.watch(guest);
    guest.once('destroyed', () => {
      this.attached.delete(guest.id);
      this.registered.delete(guest);
    });
    if (this.openDevTools) guest.openTools();
    guest.on('context-menu', (event, params) => {
      event.preventDefault();
      window.popupContextMenu(params, undefined, guest);
    });
    guest.on('did-start-navigation', (_event, url, inPlace) => {
      if (inPlace || !hasTrackingWindow(guest.pid)) return;
      untrackWindow(guest.pid, `<webview> reloading to ${withoutQuery(url)}`, this.baseLogger);
    });
    this.logger.info(`did attach webview with id ${guest.id}`);
  }

  private register({ label, webContentsId, allowInsecureNavigation }: WebViewRegistration): void {
    const guest = this.attached.get(webContentsId);
    if (!guest) {
      this.logger.error('webviewWebContents is missing');
      return;
    }

    trackWindow(guest, guest.url, label, this.baseLogger);
    this.registered.add(guest);
    guest.onNewWindow((url) => {
      if (!url.startsWith('https://') && !(allowInsecureNavigation && url.startsWith('http://'))) return;
      openExternal(url).catch((error) => this.logger.warn('failed to open a link of a webview', error));
    });
  }

  private async closeGracefully(id: PageId): Promise<boolean> {
    this.logger.info('will destroy-webview gracefully', id);
    const guest = this.attached.get(id);
    if (!guest) {
      this.logger.error('webview not found or destroyed', id);
      return true;
    }

    this.closeWebContent(guest);
    const destroyed = firstValueFrom(shellEvents(guest, 'destroyed').pipe(timeout(closeTimeOutMs)));
    guest.closeGently();
    try {
      await destroyed;
      return true;
    } catch (error) {
      this.logger.error("webview wasn't destroyed.", error);
      return false;
    }
  }

  private closeWebContent(guest: Guest): void {
    if (this.registered.delete(guest)) untrackWindow(guest.pid, 'disposed', this.baseLogger);
  }

  /** The names stay stored until their clearing is over, and one that fails waits for the next time. */
  private async clearCookiesOnLogout(): Promise<void> {
    const names = [...this.partitionsToClearCookiesOnLogout];
    if (names.length === 0) return;
    this.partitionsToClearCookiesOnLogout.clear();
    for (const name of names) this.partitionsInClearing.add(name);
    await Promise.all(
      names.map((name) =>
        session.clearPartition(name).catch((error) => {
          this.logger.warn(`failed to clear partition ${name}`, error);
          this.partitionsToClearCookiesOnLogout.add(name);
        }),
      ),
    );
    for (const name of names) this.partitionsInClearing.delete(name);
    this.storePartitions();
  }

  private storePartitions(): void {
    const names = [...new Set([...this.partitionsToClearCookiesOnLogout, ...this.partitionsInClearing])];
    if (names.length > 0) this.fileStorageService.setObject(storageKeys.cleanablePartitions, names);
    else this.fileStorageService.removeItem(storageKeys.cleanablePartitions);
  }
}
