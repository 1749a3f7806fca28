/*
 * Declares the channels between the meeting page and the main process: its life cycle, supported
 * features, system figures, screen capture, media access and the touch bar. Older style pairs with
 * Request and Response in their names are two one-way channels, so the page must listen for the
 * push before the answer arrives. The others use `request`, whose reply belongs to the call
 * itself.
 */
import * as v from 'valibot';
import * as meetings from '../meetings';
import type { DisplayRecord } from './geometry';
import { message, push, request } from './kinds';
import { name, record } from './values';

export interface SupportedFeatures {
  annotation: boolean;
  isAuthenticated: boolean;
  compactModeCompatible: boolean;
  titleBarCompatible: boolean;
}

/**
 * `executionEnvironment` may be missing, so a reader cannot take it for granted; `isFrameWindow`
 * is required.
 */
export interface VirtualizationStatus {
  executionEnvironment?: string;
  isFrameWindow: boolean;
}

/**
 * Both ends are included, so with a least value of 1 the range runs from 1 to 16,384. Fractions
 * such as 10.5 pass, as nothing asks for whole numbers.
 */
const pixels = (least: number) => v.pipe(v.number(), v.minValue(least), v.maxValue(16_384));
/**
 * Width and height start at 1, so an empty area is refused. Each number is tested by itself: x
 * 16,000 with width 1,000 passes although the right edge lies at 17,000, and whether the area fits
 * the page is not known here.
 */
const part = record({ x: pixels(0), y: pixels(0), width: pixels(1), height: pixels(1) });
const mediaType = v.picklist(['camera', 'microphone', 'screen']);
/**
 * `types` may be an empty list. Unlike in `part`, a thumbnail side of 0 is accepted.
 */
const captureOptions = record({
  types: v.array(v.picklist(['screen', 'window'])),
  thumbnailSize: v.optional(record({ width: pixels(0), height: pixels(0) })),
});
/**
 * Shared by the queries for system figures, which works because the entry keeps no state between
 * calls. The reply is a bare object, so the caller has to narrow it.
 */
const figures = request().replies<object>();
const order = request().replies<void>();
/**
 * Takes one argument of whatever kind, or none, so the handler must examine the value before it
 * uses it.
 */
const touchBarOrder = request(v.optional(v.unknown())).replies<void>();

/**
 * `AuthTokenUpdated` also names a bus type, but with another shape: on the bus the payload is the
 * token itself or nothing, while this channel pushes an object that holds it. `GetAuthToken` may
 * reply undefined, so a page must be ready to have no token.
 */
export const meetingChannels = {
  [meetings.meetingClientAuthorizationRequest]: message(),
  [meetings.meetingClientMeetingEnded]: message(),
  [meetings.meetingClientHostMeetingEnding]: message(),
  [meetings.meetingClientEndMeeting]: push<[{ skipConfirmation: boolean }]>(),
  [meetings.MeetingWindowEvents.CloseWindow]: push<[]>(),

  [meetings.meetingClientRequestSupportedFeatures]: message(),
  [meetings.meetingClientResponseSupportedFeatures]: push<[SupportedFeatures]>(),
  [meetings.meetingClientRequestAppInsightsContext]: message(),
  [meetings.meetingClientResponseAppInsightsContext]: push<[{ sessionId: string }]>(),
  [meetings.meetingClientRequestVirtualizationStatus]: message(),
  [meetings.meetingClientResponseVirtualizationStatus]: push<[VirtualizationStatus]>(),
  [meetings.meetingClientRequestSystemInfo]: message(),
  [meetings.meetingClientResponseSystemInfo]: push<[systemInfo: object]>(),
  [meetings.meetingClientResponseCpuUsageThresholdExceeded]: push<[]>(),

  [meetings.MeetingAuthQueries.GetAuthToken]: request().replies<string | undefined>(),
  [meetings.AuthEvents.AuthTokenUpdated]: push<[{ token: string }]>(),

  [meetings.CompactModeCommands.EnableCompactMode]: message(record({ enabled: v.boolean() })),
  [meetings.CompactModeCommands.MinimizeCompactMode]: message(),

  [meetings.MeetingPreloadQueries.CurrentWindowHandle]: request().replies<Uint8Array>(),
  [meetings.MeetingPreloadQueries.CapturePage]: request(v.optional(part)).replies<string>(),
  [meetings.SystemInfoQueries.OsInfo]: figures,
  [meetings.SystemInfoQueries.AllDisplays]: request().replies<DisplayRecord[]>(),
  [meetings.SystemInfoQueries.CpuUsage]: figures,
  [meetings.SystemInfoQueries.ProcessMemoryInfo]: figures,
  [meetings.SystemInfoQueries.SystemMemoryInfo]: figures,

  [meetings.MediaAccessQueries.GetMediaAccessStatus]: request(mediaType).replies<string>(),
  [meetings.MediaAccessQueries.AskForMediaAccess]: request(mediaType).replies<boolean>(),
  [meetings.DesktopCapturerQueries.GetDesktopCapturerSources]:
    request(captureOptions).replies<{ id: string; name: string; thumbnail: string }[]>(),
  [meetings.DesktopCapturerQueries.StartSharing]: request(name).replies<string>(),
  [meetings.DesktopCapturerQueries.StopSharing]: request(name).replies<void>(),

  [meetings.TouchBarCommands.Init]: touchBarOrder,
  [meetings.TouchBarCommands.Update]: touchBarOrder,
  [meetings.TouchBarEvents.ButtonClick]: push<[]>(),
  [meetings.SecurityPreferenceCommands.OpenCamera]: order,
  [meetings.SecurityPreferenceCommands.OpenScreenCapture]: order,
  [meetings.SecurityPreferenceCommands.OpenMicrophone]: order,
};
