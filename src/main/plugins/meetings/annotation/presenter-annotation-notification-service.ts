/*
 * Carries messages from the annotation channels to the page of the meeting they belong to. Each
 * message names a window by id; the matching meeting window is looked up when the message arrives,
 * and a message without a match is dropped. The listeners live from initialize to dispose.
 */
import { Subscription } from 'rxjs';
import {
  AnnotationWindowCommands,
  meetingClientPresenterAnnotationColorUpdatedEvent,
  meetingClientPresenterStartedAnnotatingEvent,
  meetingClientTogglePresenterAnnotationEvent,
} from '#shared/channels/annotations';
import { meetingClientEndMeeting } from '#shared/channels/meetings';
import type { PageId } from '#shell';
import { channels } from '../../../messaging/channels';
import type { MeetingContext } from '../meeting-context';

const annotationPenColorKey = 'annotationPenColor';

/** Tells a meeting's page what its presenter does on the overlay. */
export class PresenterAnnotationNotificationService {
  private readonly subscriptions = new Subscription();

  constructor(private readonly context: MeetingContext) {}

  initialize(): void {
    const { meetings, fileStorageService, loggerService: logger } = this.context;
    // Looked up anew for each message, because a meeting may have ended since the last one.
    const windowOf = (windowId?: PageId) => meetings.getMeetingWindowByAppWindowId(windowId);
    const listeners = [
      channels.on(AnnotationWindowCommands.AppShutdown, (_event, { windowId }) => {
        const window = windowOf(windowId);
        if (!window) return;
        logger.info('Send message to window', { windowId, eventId: meetingClientEndMeeting });
        window.ipcSend(meetingClientEndMeeting, { skipConfirmation: false });
      }),
      channels.on(AnnotationWindowCommands.TogglePresenter, (_event, { windowId, presenterAnnotationEnabled }) =>
        windowOf(windowId)?.ipcSend(meetingClientTogglePresenterAnnotationEvent, presenterAnnotationEnabled),
      ),
      channels.on(AnnotationWindowCommands.SendPresenterStartedAnnotating, (_event, { windowId }) =>
        windowOf(windowId)?.ipcSend(meetingClientPresenterStartedAnnotatingEvent),
      ),
      channels.on(AnnotationWindowCommands.UpdatePresenterColor, (_event, { windowId, updatedColor }) => {
        const window = windowOf(windowId);
        if (!window) return;
        // The event to the page carries no colour, so the new one is handed to storage before the
        // page is told of the change. Nothing is stored for an unknown window.
        fileStorageService.setItem(annotationPenColorKey, updatedColor);
        window.ipcSend(meetingClientPresenterAnnotationColorUpdatedEvent);
      }),
    ];
    for (const listener of listeners) this.subscriptions.add(listener);
  }

  /**
   * Final for this instance: a closed subscription tears down at once whatever is added to it, so
   * calling initialize again would leave no listeners.
   */
  dispose(): void {
    this.subscriptions.unsubscribe();
  }
}
