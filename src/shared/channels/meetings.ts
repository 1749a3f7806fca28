// Bus types, from the host window
export const startMeetingEvent = 'meeting:start-meeting';
export const focusMeetingEvent = 'meeting:focus-meeting';
export const endMeetingEvent = 'meeting:end-meeting';
export const meetingLogoutEvent = 'meeting:logout';
export const openWindowEvent = 'meeting-dashboard:start';
export const AuthEvents = { AuthTokenUpdated: 'meeting:auth-token-updated' } as const;
export const TranscriptsNotificationEvents = {
  OpenTranscripts: 'transcripts:open-transcripts',
  CloseTranscripts: 'transcripts:close-transcripts',
  UpdateTranscriptsStatus: 'transcripts:update-transcripts-status',
} as const;

// Bus type, from a meeting's window
export const meetingError = 'meeting:error';

// Bus types, to the host window
export const meetingLoadedSuccessfullyEvent = 'meeting:loaded-successfully';
export const meetingCantLoadEvent = 'meeting:can-not-load';
export const meetingEndedEvent = 'meeting:did-meeting-ended';
export const meetingLeftEvent = 'meeting:did-meeting-left';
export const startMeetingByUrlEvent = 'meeting:start-meeting-by-url';
export const meetingHandleLaunchToken = 'meeting:handle-launch-token';
export const openMeetingWithoutAuthorization = 'meeting:open-meeting-without-authorization';
