/*
 * Puts together the options for a new meeting window: its size, its look, its preload script and
 * what its page may send. The rights have two levels. Window commands, notifications and error
 * reports are open to the page wherever it is, while the meeting, media and annotation channels
 * depend on isTrusted accepting its address. The channels in requests belong to that second level
 * and are also listed for logging.
 */
import { join } from 'node:path';
import { AnnotationEventNames, AnnotationQueries, ScreenPreviewEventNames } from '#shared/channels/annotations';
import * as meetings from '#shared/channels/meetings';
import { PreloadQueries, ShellCommands } from '#shared/channels/names';
import { NotificationConstants } from '#shared/channels/notification-constants';
import type { SenderRights } from '../../messaging/sender-rights';
import type { AppWindow } from '../../window/app-window';
import type { AppWindowOptions } from '../../window/window-parameters';
import { processIdsChannels, windowManagementChannels } from '../../window/window-rights';
import { defaultMeetingWindowSize, minMeetingWindowSize, WindowLabels } from './constants';
import type { MeetingContext } from './meeting-context';

/**
 * Applied to width and height separately in sizeBeside.
 */
const shareOfMainWindow = 0.8;

/** The main process logs that they come. */
const requests = [
  meetings.meetingClientAuthorizationRequest,
  meetings.meetingClientMeetingEnded,
  meetings.meetingClientHostMeetingEnding,
  meetings.meetingClientRequestSupportedFeatures,
  meetings.meetingClientRequestAppInsightsContext,
  meetings.meetingClientRequestVirtualizationStatus,
  meetings.meetingClientRequestSystemInfo,
  ...Object.values(meetings.CompactModeCommands),
  ...Object.values(meetings.TouchBarCommands),
  AnnotationEventNames.ScreenId,
  ...Object.values(ScreenPreviewEventNames),
  NotificationConstants.loggerServiceLog,
] as const;

/** A page that has gone on to a foreign host keeps its own window's commands and the log of its errors. */
const meetingRights = (isTrusted: (url: string) => boolean): SenderRights => ({
  channels: [...windowManagementChannels, ...processIdsChannels, NotificationConstants.appNotification],
  busTypes: [meetings.meetingError],
  logged: [...requests, NotificationConstants.appNotification],
  whileTrusted: {
    isTrusted,
    channels: [
      ShellCommands.OpenExternal,
      PreloadQueries.WindowIdByTitle,
      ...requests,
      ...[
        meetings.MeetingAuthQueries,
        meetings.MeetingPreloadQueries,
        meetings.SystemInfoQueries,
        meetings.MediaAccessQueries,
        meetings.DesktopCapturerQueries,
        meetings.SecurityPreferenceCommands,
        AnnotationEventNames,
        AnnotationQueries,
      ].flatMap((group) => Object.values(group)),
    ],
  },
});

/**
 * Takes the main window's size times the share, rounded: 1001 wide gives 800.8 and so 801. A
 * result below the minimum is raised to it, each side on its own, so a small main window can lead
 * to other proportions.
 */
function sizeBeside(mainWindow: AppWindow | undefined) {
  // The main window may be gone while a meeting is opened, and then there is nothing to measure.
  if (!mainWindow) return defaultMeetingWindowSize;
  const [width, height] = mainWindow.getSize();
  return {
    width: Math.max(Math.round(width * shareOfMainWindow), minMeetingWindowSize.width),
    height: Math.max(Math.round(height * shareOfMainWindow), minMeetingWindowSize.height),
  };
}

/**
 * The minimum that limits the starting size is also set as the window's own, so the user can't
 * shrink it further. isTrusted is handed over unbound, which works only while it stays an arrow
 * property of the configuration service.
 */
export function meetingWindowOptions(context: MeetingContext, mainWindow: AppWindow | undefined): AppWindowOptions {
  return {
    ...sizeBeside(mainWindow),
    minWidth: minMeetingWindowSize.width,
    minHeight: minMeetingWindowSize.height,
    frame: false,
    titleBarStyle: context.platform === 'darwin' ? 'hiddenInset' : undefined,
    center: true,
    icon: join(context.getAppPath(), 'assets/images/meeting_window_icon.png'),
    label: WindowLabels.Meeting,
    webRtcRedirectionEnvironments: ['Citrix', 'VMware'],
    page: { bridgeScript: context.getPreloadPath('preload-meeting.js'), isolated: false, backgroundThrottling: false },
    rights: meetingRights(context.configuration.isTrusted),
  };
}
