/*
 * Opens, updates and closes the window that shows a call's transcript, and hands the call's token
 * to that window's page alone. Opening a window registers the token handler and ties it, with the
 * other listeners, to the window's life through `whileOpen`. The record of the active window
 * decides whether a request focuses what is there or replaces it, and the window's closing clears
 * that record.
 */
import { join } from 'node:path';
import { take } from 'rxjs';
import { createUrlObject } from '#shared/addresses/create-url-object';
import { TranscriptsAuthQueries, TranscriptsWindowIpcEvents } from '#shared/channels/transcripts';
import type { TranscriptsWindowProps } from '#shared/channels/types';
import type { PageId } from '#shell';
import { channels } from '../../messaging/channels';
import { logFailure } from '../../subscriptions/log-failure';
import type { AppWindow } from '../../window/app-window';
import type { PluginInitializationParameters } from '../plugin-parameters';
import { whileOpen } from '../while-open';

const defaultTranscriptsWindowSize = { width: 400, height: 600 };

/** Keeps at most one window, with the transcript of one call. */
export class TranscriptsWindowDesktopManager {
  private activeTranscriptsWindow?: { callId: string; appWindow: AppWindow };

  constructor(private readonly context: PluginInitializationParameters) {}

  get windowId(): PageId | undefined {
    return this.activeTranscriptsWindow?.appWindow.id;
  }

  openWindow({ callId, authToken, url, status }: TranscriptsWindowProps): void {
    const logger = this.context.loggerService;
    // For the same call the window is only brought to the front; a new token, address or status in
    // the request is ignored.
    if (this.activeTranscriptsWindow?.callId === callId) {
      logger.info('Transcripts window is already open', { callId });
      this.activeTranscriptsWindow.appWindow.showAndFocus();
      return;
    }
    this.closeCurrentWindow();

    // Both values are escaped: the call "a b" without a status gives
    // "/tr?callId=a%20b&callStatus=Active". An empty status becomes "Active" too.
    const transcriptsUrl = `${url}/tr?callId=${encodeURIComponent(callId)}&callStatus=${encodeURIComponent(status || 'Active')}`;
    logger.info('Creating new window for transcripts', { callId, transcriptsUrl });
    // Only scheme, host and port count as the window's origin, not the path. An invalid address
    // throws here, before a new window exists.
    const appWindow = this.createWindow(new URL(transcriptsUrl).origin);
    appWindow.setAppId('transcripts.window');

    const subscriptions = whileOpen(appWindow, () => {
      // The comparison keeps a late closing of an old window from clearing the record of its
      // successor.
      if (this.activeTranscriptsWindow?.appWindow === appWindow) this.activeTranscriptsWindow = undefined;
    });
    const withdrawToken = () => channels.removeAll(TranscriptsAuthQueries.GetAuthToken);
    // The token stays in this closure, and a page with another id gets `undefined` in its place.
    channels.handle(TranscriptsAuthQueries.GetAuthToken, ({ page }) =>
      page.id === appWindow.id ? authToken : undefined,
    );
    subscriptions.add(withdrawToken);
    subscriptions.add(
      appWindow.readyToShow$
        .pipe(take(1), logFailure(logger, 'Failed to load transcripts window'))
        .subscribe(() => appWindow.showAndFocus()),
    );
    // Closing starts before the window has closed, so the token is withdrawn here and not only
    // when the group ends.
    subscriptions.add(
      appWindow.close$.subscribe(() => {
        logger.info('transcriptsWindow.close$');
        withdrawToken();
        logger.info('Transcripts window is going to be closed.', { windowId: appWindow.id });
      }),
    );
    appWindow.open(transcriptsUrl).catch((error) => {
      // A load that breaks off because the window was destroyed is no failure worth an entry.
      if (!appWindow.isDestroyed) logger.error('Failed to open transcripts window', { error });
    });
    this.activeTranscriptsWindow = { callId, appWindow };
  }

  updateCallStatus({ callId, status }: { callId: string; status: string }): void {
    const logger = this.context.loggerService;
    const appWindow = this.activeTranscriptsWindow?.appWindow;
    if (!appWindow) {
      logger.warn('No active transcripts window to update status for call ID', { callId });
      return;
    }
    appWindow.ipcSend(TranscriptsWindowIpcEvents.CallStatusUpdated, status);
    logger.info('Transcripts status updated.', { transcriptsWindowId: appWindow.id });
  }

  closeCurrentWindow(): void {
    this.activeTranscriptsWindow?.appWindow.closeAndDestroy();
  }

  private createWindow(origin: string): AppWindow {
    const { windowFactory, getAppPath, getPreloadPath } = this.context;
    const { width, height } = defaultTranscriptsWindowSize;
    const isTrusted = (url: string) => createUrlObject(url)?.origin === origin;
    return windowFactory({
      title: 'Call transcriptions',
      width,
      height,
      minWidth: width,
      minHeight: height,
      center: true,
      icon: join(getAppPath(), 'assets/images/transcripts_window_icon.png'),
      label: 'Transcripts',
      webRtcRedirectionEnvironments: [],
      page: { bridgeScript: getPreloadPath('preload-transcripts.js'), isolated: true, backgroundThrottling: false },
      rights: { channels: [], whileTrusted: { isTrusted, channels: [TranscriptsAuthQueries.GetAuthToken] } },
    });
  }
}
