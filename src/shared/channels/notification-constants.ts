/**
 * Gathers in one table the texts of several IPC channels and of many bus types, which travel as
 * the `type` of a record. The literal types kept by `as const` let `ofBusType` and the call types
 * in `ringing-calls.ts` tie a text to its payload. The list below the table picks the user actions
 * that raise the main window; answering and declining a call are not among them. A ringing call is
 * ended by the answered and ended types when their payload equals its id, and by `ipcInitialized`
 * whatever the payload.
 */
export const NotificationConstants = {
  // Channels
  appNotification: 'notifications:app-notification',
  appRegisterProtocol: 'app:register-protocol',
  appProtocolHandlingStarted: 'app:protocol-handling-started',
  appProtocolHandlingStopped: 'app:protocol-handling-stopped',
  appNewProtocolEvent: 'app:new-protocol-event',
  loggerSetOptions: 'logger:set-options',
  loggerSendMessage: 'logger:send-message',
  loggerServiceLog: 'logger-service:log',
  appInsightsTelemetryInitializedGet: 'app-insights-telemetry:initialized:get',
  appInsightsTelemetryInitializedResponse: 'app-insights-telemetry:initialized:response',
  appInsightsTelemetryContactContext: 'app-insights-telemetry:contact-context',
  appInsightsTelemetryEnableInfoTracing: 'app-insights-telemetry:trace:enable-info',
  openTelemetryInitializedContextGet: 'open-telemetry:initialized-context:get',
  openTelemetryInitializedContextResponse: 'open-telemetry:initialized-context:response',
  openTelemetrySendUserDetails: 'open-telemetry:send-user-details',

  // Bus types: sign-in
  authenticationOnAuthenticating: 'authentication:on-authenticating',
  authenticationOnAuthenticated: 'authentication:on-authenticated',
  authenticationOnStateChange: 'authentication:on-state-change',
  authenticationAuthCode: 'authentication:auth-code',
  authenticationAuthError: 'authentication:auth-error',

  // Bus types: notices for the popup
  appTextMessage: 'notifications:app-text-message',
  chatMessage: 'chat:chat-message',
  incomingCallReceived: 'voice:incoming-call-received',
  incomingCallNotificationUpdated: 'voice:incoming-call-notification-updated',
  incomingCallNotificationAnswered: 'voice:incoming-call-notification-answered',
  incomingCallEnded: 'voice:call-ended',
  voicemailPopupNotification: 'voicemail:popup-notification',
  voicemailSoundNotification: 'voicemail:sound-notification',
  ccaIncomingChat: 'contactCenterAgentChat:incoming-chat',
  ccaIncomingChatMessage: 'contactCenterAgentChat:incoming-chat-message',
  ccaIncomingCall: 'contactCenterAgentCall:incoming-call-received',
  ccaIncomingCallNotificationUpdated: 'contactCenterAgentCall:incoming-call-notification-updated',
  ccaIncomingEmail: 'contactCenterAgentEmail:incoming-email',

  // Bus types: what the user does in the popup
  showApp: 'notifications:show-app',
  openChat: 'notifications:open-chat',
  selectCall: 'notifications:select-call',
  answerCall: 'notifications:answer-call',
  declineCall: 'notifications:decline-call',
  voicemailOpen: 'voicemail:open-voicemail',
  openCcaCall: 'notifications:select-cca-call',
  openCcaChat: 'notifications:select-cca-chat',
  openCcaEmail: 'notifications:select-cca-email',

  // Bus types: the application
  appBeforeQuit: 'app:before-quit',
  appQuitNotice: 'app:quit-notice',
  appQuitNoticeWanted: 'app:quit-notice-wanted',
  appQuitQuestionWanted: 'app:quit-question-wanted',
  appQuitQuestion: 'app:quit-question',
  appQuitAnswer: 'app:quit-answer',
  ipcInitialized: 'ipc:initialized',
  restartWithDiagnostics: 'restart-with-diagnostics',
  loggerRotated: 'logger:logs-rotated',
} as const;

/** The bus types that bring the main window to the front. */
export const windowOpeningNotifications = [
  NotificationConstants.showApp,
  NotificationConstants.openChat,
  NotificationConstants.selectCall,
  NotificationConstants.voicemailOpen,
  NotificationConstants.openCcaCall,
  NotificationConstants.openCcaChat,
  NotificationConstants.openCcaEmail,
] as const;
