/*
 * Connects the host's transcript messages to a TranscriptsWindowDesktopManager, which looks after
 * the window itself. initialize() subscribes to opening, closing and status updates and is meant
 * to run once, since another call would handle each message twice.
 */
import { Subscription } from 'rxjs';
import { ofBusType } from '#shared/channels/of-bus-type';
import { TranscriptsNotificationEvents } from '#shared/channels/transcripts';
import { guarded } from '../guarded';
import type { PluginInitializationParameters } from '../plugin-parameters';
import { TranscriptsWindowDesktopManager } from './transcripts-window-desktop-manager';

const { OpenTranscripts, CloseTranscripts, UpdateTranscriptsStatus } = TranscriptsNotificationEvents;

/** Carries out what the host window asks about a call's transcript. */
export class TranscriptsDesktopMainService {
  private readonly subscriptions = new Subscription();
  private readonly manager: TranscriptsWindowDesktopManager;

  constructor(private readonly context: PluginInitializationParameters) {
    this.manager = new TranscriptsWindowDesktopManager(context);
  }

  initialize(): void {
    const { manager, subscriptions } = this;
    const { loggerService: logger, mainWindowService } = this.context;
    const { notification$ } = mainWindowService;
    subscriptions.add(
      notification$
        .pipe(ofBusType(OpenTranscripts))
        .subscribe(guarded(logger, 'Failed to open transcripts window', ({ payload }) => manager.openWindow(payload))),
    );
    subscriptions.add(
      notification$.pipe(ofBusType(CloseTranscripts)).subscribe(({ payload: { callId } }) => {
        // Logged before the closing, while the manager can still name the window concerned.
        logger.info('Transcripts will be disposed.', { callId, transcriptsWindowId: manager.windowId });
        // Closes whichever window is current; the call id from the message serves only the log.
        manager.closeCurrentWindow();
      }),
    );
    subscriptions.add(
      notification$
        .pipe(ofBusType(UpdateTranscriptsStatus))
        .subscribe(({ payload }) => manager.updateCallStatus(payload)),
    );
  }

  dispose(): void {
    // Comes first, so that no further message can open a window after the current one has been
    // closed.
    this.subscriptions.unsubscribe();
    this.manager.closeCurrentWindow();
  }
}
