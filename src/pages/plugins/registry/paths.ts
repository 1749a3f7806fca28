/** The plugins' areas. Most lie below the host's "main" route. */
export const pluginPaths = {
  plenova: 'meetings',
  webinarDashboard: 'webinars',
  callCenter: 'call-center',
  callHistory: 'calls',
  chat: 'chat',
  contacts: 'contacts',
  contactCenter: 'contact-center',
  files: 'files',
  portal: 'portal',
  settings: 'settings',
  callModeSelection: 'call-mode-selection',
  receptionist: 'receptionist',
  voicemails: 'voicemails',
  joinMeeting: 'join-meeting',
  archiving: 'archiving',
} as const;
