// Bus types, from the host window
export const ipcInvocationRequest = 'office-integration:invocation-request';
export const officeIntegrationStateRequest = 'office-integration:state-request';

// Bus types, to the host window
export const ipcInvocationResult = 'office-integration:invocation-result';
export const officeIntegrationCommand = 'office-integration:command';
export const officeIntegrationState = 'office-integration:state';
