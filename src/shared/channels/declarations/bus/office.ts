/*
 * Declares the payloads of the office integration. Of an invocation request the name is checked,
 * while the correlation id and the notification may hold any value.
 */
import * as v from 'valibot';
import * as office from '../../office-integration';
import { nothing, typed } from '../kinds';
import { name, record } from '../values';

export const officePayloads = {
  [office.ipcInvocationRequest]: record({
    requestName: name,
    correlationId: v.unknown(),
    notification: v.optional(v.unknown()),
  }),
  [office.ipcInvocationResult]: typed<office.IPCInvocationResult>(),
  [office.officeIntegrationCommand]: typed<office.OfficeCommand>(),
  [office.officeIntegrationState]: typed<office.OfficeIntegrationServiceState>(),
  [office.officeIntegrationStateRequest]: nothing,
};
