export enum AgentRoute {
  Statistics = 'monitoring',
  OutboundCall = 'dialout',
  CallDetails = 'call-details',
  Transfer = 'transfer',
  Conference = 'conference',
  ConferenceAttendees = 'conference-attendees',
  ConferenceSelecting = 'conference-selecting',
  Classification = 'classification',
  ChatView = 'chatview',
  ChatClassification = 'chatclassify',
  Email = 'email',
  EmailView = 'email-view',
  EmailReply = 'email-reply',
  EmailForward = 'email-forward',
  EmailClassification = 'email-classification',
  EmailSendToQueue = 'email-send-to-queue',
  EmailSend = 'email-new',
}

/** Below this inner width of the window, in pixels, the call's views fall back to one column. */
export const NARROW_WINDOW_WIDTH = 1058;
