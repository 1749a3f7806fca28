/*
 * Connects the channels of meeting pages to the meeting records, the host queue and the window
 * service. A request is matched to its meeting by the id of the sending page, looked up anew each
 * time, so a page without a record is handled as one without a meeting. The caller owns the
 * returned subscription, and unsubscribing takes down the listeners and the token query together.
 */
import { Subscription } from 'rxjs';
import * as names from '#shared/channels/meetings';
import type { MessageChannel } from '#shared/channels/types';
import type { Page } from '#shell';
import { channels } from '../../messaging/channels';
import { failedToHandle, guarded } from '../guarded';
import type { MeetingContext } from './meeting-context';
import { type MeetingWindowRecord, MeetingWindowState } from './meeting-window-state-service';

interface MeetingWindows {
  isSignedOut(): boolean;
  cameToLife(page: Page): void;
  needsSignIn(meeting: MeetingWindowRecord): void;
  ended(meeting: MeetingWindowRecord): void;
}

/** What a meeting page asks and reports about its meeting. Replies go to the asker alone. */
export function answerMeetingPages(context: MeetingContext, windows: MeetingWindows): Subscription {
  const { meetings, hostQueue, loggerService: logger } = context;
  // The token query is a handler, not a subscription, so its removal is tied in here as the
  // teardown that runs on unsubscribe.
  const subscriptions = new Subscription(() => channels.removeAll(names.MeetingAuthQueries.GetAuthToken));

  // Registers a one-way event: logs it, finds the sender's meeting and runs the handler inside
  // guarded. Arguments that the page sends along are dropped, so a handler can rely only on the
  // page and its record.
  function on(eventId: MessageChannel, handler: (page: Page, meeting?: MeetingWindowRecord) => unknown): void {
    const listener = guarded(logger, failedToHandle(eventId), (page: Page) => {
      logger.info('Received event from window', { windowId: page.id, eventId });
      return handler(page, meetings.getMeetingByWindowId(page.id));
    });
    subscriptions.add(channels.on(eventId, ({ page }, ..._none) => void listener(page)));
  }

  channels.handle(
    names.MeetingAuthQueries.GetAuthToken,
    ({ page }) => meetings.getMeetingByWindowId(page.id)?.authToken,
  );

  on(names.meetingClientAuthorizationRequest, (page, meeting) => {
    if (!meeting) return;
    logger.info('Found meeting by window id', { windowId: page.id, meetingId: meeting.meetingId });
    windows.needsSignIn(meeting);
  });
  // Only marks the meeting as leaving and tells the host. The window is not touched here, unlike
  // on meetingClientMeetingEnded below, which also hands the meeting to windows.ended.
  on(names.meetingClientHostMeetingEnding, (_page, meeting) => {
    if (!meeting) return;
    meetings.updateMeetingState(meeting.meetingId, MeetingWindowState.Leaving);
    hostQueue.notify(names.meetingEndedEvent, { meetingId: meeting.meetingId });
  });
  on(names.meetingClientMeetingEnded, (_page, meeting) => {
    if (!meeting) return;
    hostQueue.notify(names.meetingEndedEvent, { meetingId: meeting.meetingId });
    windows.ended(meeting);
  });
  on(names.meetingClientRequestSupportedFeatures, (page, meeting) => {
    // Without a meeting record the environment is undefined, which is not 'Non-VDI', so annotation
    // is then reported as false.
    channels.push(page, names.meetingClientResponseSupportedFeatures, {
      annotation: meeting?.appWindow.getExecutionEnvironment() === 'Non-VDI',
      isAuthenticated: !windows.isSignedOut(),
      compactModeCompatible: true,
      titleBarCompatible: true,
    });
    windows.cameToLife(page);
  });
  on(names.meetingClientRequestSystemInfo, async (page) =>
    channels.push(page, names.meetingClientResponseSystemInfo, await context.systemInfoService.getInfo()),
  );
  on(names.meetingClientRequestAppInsightsContext, (page) =>
    channels.push(page, names.meetingClientResponseAppInsightsContext, { sessionId: context.appInsightsSessionId }),
  );
  on(names.meetingClientRequestVirtualizationStatus, (page, meeting) =>
    channels.push(page, names.meetingClientResponseVirtualizationStatus, {
      executionEnvironment: meeting?.appWindow.getExecutionEnvironment(),
      isFrameWindow: false,
    }),
  );
  return subscriptions;
}
