// Bus types, from the host window
export const ipcInvocationRequest = 'office-integration:invocation-request';
export const officeIntegrationStateRequest = 'office-integration:state-request';

// Bus types, to the host window
export const ipcInvocationResult = 'office-integration:invocation-result';
export const officeIntegrationCommand = 'office-integration:command';
export const officeIntegrationState = 'office-integration:state';

export type OfficeRequestName =
  | 'isOfficeIntegrationSupportsPlatform'
  | 'isOfficeIntegrationEnabled'
  | 'isOfficeIntegrationBroken'
  | 'runOfficeIntegration'
  | 'stopOfficeIntegration'
  | 'enableOfficeIntegration'
  | 'disableOfficeIntegration'
  | 'sendOutlookNotification';

export interface IPCInvocationRequest {
  requestName: string;
  /** The requester's choice; it comes back with the result. */
  correlationId: unknown;
  notification?: unknown;
}

export interface IPCInvocationResult {
  correlationId: unknown;
  error?: unknown;
  result?: unknown;
}

export interface OfficeIntegrationServiceState {
  /** As the system's instant-messaging provider. */
  isRegistered: boolean;
  isRunned: boolean;
}

/** From Outlook, with whatever further members it sent. */
export interface OfficeCommand {
  command: unknown;
}
