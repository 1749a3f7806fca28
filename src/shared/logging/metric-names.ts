/**
 * Fixed texts for naming metrics, some readable with their unit in milliseconds, others upper-case
 * event names; as const keeps each one a literal type.
 */
export const MetricNames = {
  shellAppReady: 'Shell application ready(ms)',
  hostAppReady: 'Host user interface ready(ms)',
  firstNavigationDone: 'Time to first navigation after logging app(ms)',
  protocolHandling: 'HANDLE_PROTOCOL_EVENT',
  protocolHandlingFewArgs: 'HANDLE_PROTOCOL_EVENT_TOO_FEW_ARGS',
  protocolHandlingDisabled: 'HANDLE_PROTOCOL_DISABLED',
  protocolHandlingEmptyProtocolPayload: 'HANDLE_PROTOCOL_EMPTY_PAYLOAD',
  protocolHandlingNotRegistered: 'HANDLE_PROTOCOL_NOT_REGISTERED',
} as const;
