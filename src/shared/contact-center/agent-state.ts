/** Whether the routing engine may offer the agent work. */
export enum AgentAvailability {
  NotAvailable = 'NOT_AVAILABLE',
  Available = 'AVAILABLE',
  AnsweringCalls = 'ANSWERING_CALLS',
}

export enum AgentStatus {
  NotSet = 'NotSet',
  NotAvailable = 'NotAvailable',
  Available = 'Available',
  AcceptInternalCalls = 'AcceptInternalCalls',
  BusyChatting = 'BusyChatting',
  BusyOnCall = 'BusyOnCall',
  BusyWrappingUp = 'BusyWrappingUp',
  BusyOnBreak = 'BusyOnBreak',
  BusyDialingOut = 'BusyDialingOut',
  /** Of every custom activity; its name tells them apart. */
  BusyOther = 'BusyOther',
  BusyOnEmail = 'BusyOnEmail',
  BusyAfterCallWork = 'BusyAfterCallWork',
}

/** How the backend names a status when it asks the agent to take it. */
export const statusRequestCodes = {
  [AgentStatus.Available]: 16,
  [AgentStatus.NotAvailable]: 1,
  [AgentStatus.AcceptInternalCalls]: 17,
  [AgentStatus.BusyOnBreak]: 34,
  [AgentStatus.BusyOther]: 36,
} as const;

/** The `activity` of a posted state that only keeps the session alive. */
export const heartbeatActivity = 'heartbeat';
