// Bus types, from the host window
export const startMeetingEvent = 'meeting:start-meeting';
/**
 * Carries its own text, so a listener for `startMeetingEvent` does not receive it.
 */
export const focusMeetingEvent = 'meeting:focus-meeting';
/**
 * Runs from the host window, while `meetingEndedEvent` runs to it. The distinct texts keep the
 * order to end a meeting apart from the report that one has ended.
 */
export const endMeetingEvent = 'meeting:end-meeting';
/** Answered with `meetingLeftEvent` when the meeting has no window any more. */
export const checkMeetingEvent = 'meeting:check-meeting';
export const meetingLogoutEvent = 'meeting:logout';
/**
 * Starts with `meeting-dashboard:`, so a test for the prefix `meeting:` would miss it.
 */
export const openWindowEvent = 'meeting-dashboard:start';
/** Also a channel, on which the token goes on to every meeting page. */
export const AuthEvents = { AuthTokenUpdated: 'meeting:auth-token-updated' } as const;

// Bus type, from a meeting's window
export const meetingError = 'meeting:error';

// Bus types, to the host window
export const meetingLoadedSuccessfullyEvent = 'meeting:loaded-successfully';
export const meetingCantLoadEvent = 'meeting:can-not-load';
export const meetingEndedEvent = 'meeting:did-meeting-ended';
/**
 * Serves two occasions: a meeting that was left, and the answer to `checkMeetingEvent` when no
 * window is found.
 */
export const meetingLeftEvent = 'meeting:did-meeting-left';
export const startMeetingByUrlEvent = 'meeting:start-meeting-by-url';
export const meetingHandleLaunchToken = 'meeting:handle-launch-token';
export const openMeetingWithoutAuthorization = 'meeting:open-meeting-without-authorization';

// From a meeting page
export const meetingClientAuthorizationRequest = 'plenova:client:authorization-request';
/**
 * The page reports an end with this text; `meetingClientEndMeeting` goes the other way, to the
 * page.
 */
export const meetingClientMeetingEnded = 'plenova:client:meeting-ended';
export const meetingClientHostMeetingEnding = 'plenova:client:host-meeting-ending';
/**
 * The request has `get-` in its text and the response drops it. Both must match the page's own
 * texts exactly.
 */
export const meetingClientRequestSupportedFeatures = 'plenova:client:get-supported-features';
export const meetingClientRequestAppInsightsContext = 'plenova:client:get-app-insights-context';
/**
 * This text and its response lack the `client:` segment that the neighbouring ones carry.
 */
export const meetingClientRequestVirtualizationStatus = 'plenova:get-virtualization-status';
/**
 * Here `get-` sits on the response instead: the page sends `system-info` and
 * `meetingClientResponseSystemInfo` ends in `get-system-info`. Making the pair look like the
 * others would change both channels.
 */
export const meetingClientRequestSystemInfo = 'plenova:client:system-info';
/**
 * `TranscriptsAuthQueries` has a member of the same name with a different text, so the two token
 * requests stay separate channels.
 */
export const MeetingAuthQueries = { GetAuthToken: 'meeting:get-auth-token' } as const;
/**
 * The second member says mode where its text says window; the text is what sender and receiver
 * match on.
 */
export const CompactModeCommands = {
  EnableCompactMode: 'meeting:enable-compact-mode',
  MinimizeCompactMode: 'meeting:minimize-compact-window',
} as const;
/**
 * `as const` keeps each text as a literal type. Without it the members would widen to `string` and
 * could no longer serve as distinct, typed channel keys.
 */
export const MeetingPreloadQueries = {
  CurrentWindowHandle: 'preload:current-window-handle',
  CapturePage: 'preload:capture-page',
} as const;
export const SystemInfoQueries = {
  OsInfo: 'preload:os-info',
  AllDisplays: 'preload:all-displays',
  CpuUsage: 'preload:cpu-usage',
  ProcessMemoryInfo: 'preload:process-memory-info',
  SystemMemoryInfo: 'preload:system-memory-info',
} as const;
export const MediaAccessQueries = {
  GetMediaAccessStatus: 'preload:get-media-access-status',
  AskForMediaAccess: 'preload:ask-for-media-access',
} as const;
export const DesktopCapturerQueries = {
  GetDesktopCapturerSources: 'preload:get-desktop-capturer-sources',
  StartSharing: 'preload:start-sharing',
  StopSharing: 'preload:stop-sharing',
} as const;
/**
 * These go from the page to set up and change the touch bar; button presses come back as
 * `TouchBarEvents.ButtonClick`.
 */
export const TouchBarCommands = { Init: 'preload:init-touch-bar', Update: 'preload:update-touch-bar' } as const;
export const SecurityPreferenceCommands = {
  OpenCamera: 'preload:open-security-preference-camera',
  OpenScreenCapture: 'preload:open-security-preference-screen-capture',
  OpenMicrophone: 'preload:open-security-preference-microphone',
} as const;

// To a meeting page
export const meetingClientEndMeeting = 'plenova:client:end-meeting';
export const meetingClientResponseSupportedFeatures = 'plenova:client:supported-features';
export const meetingClientResponseAppInsightsContext = 'plenova:client:app-insights-context';
export const meetingClientResponseVirtualizationStatus = 'plenova:virtualization-status';
export const meetingClientResponseSystemInfo = 'plenova:client:get-system-info';
/**
 * This and the CPU threshold text have no request above to pair with, unlike the four responses
 * before them.
 */
export const meetingClientProcessMetrics = 'plenova:client:process-metrics';
export const meetingClientResponseCpuUsageThresholdExceeded = 'plenova:client:cpu-usage-threshold-exceeded';
/**
 * Not to be confused with `window:close`, the command by which a page closes a window; this one
 * travels to the page.
 */
export const MeetingWindowEvents = { CloseWindow: 'preload:window-close' } as const;
export const TouchBarEvents = { ButtonClick: 'preload:touch-bar-button-click' } as const;
