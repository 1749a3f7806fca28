/*
 * Sends the commands for a running call and reads the lists an agent can pick a target from.
 * Commands check their parameters where they do so before the request, and give back nothing. The
 * readers treat an empty answer as an empty list and reshape the rows, two of them into both a
 * detailed list and matching destinations. Ids that the client needs for caller ids and agents are
 * generated here.
 */
import { callEndpoints } from '#shared/contact-center/calls';
import { directoryEndpoints } from '#shared/contact-center/directory';
import { type BodyOf, pathOf } from '#shared/contact-center/endpoint';
import { newGuid } from '#shared/values/new-guid';
import { appLogger, type CallDirection, type Destination } from '../model';
import type { CallerId } from '../state';
import { callBackend } from './call-backend';
import { AppManager } from './gateway';

/**
 * Taken from the endpoint's body, so a change to the accepted call types there reaches this
 * signature too.
 */
type DualCallType = BodyOf<typeof callEndpoints.switchCalls>['callType'];

export const CallControlApi = {
  async end(sessionId: string, callId: string) {
    AppManager.validateParams('Provide a sessionId and callId to end a call', sessionId, callId);
    await callBackend(callEndpoints.end, { sessionId, callId });
  },

  // The flag is the state wanted, not the present one: true puts the call on hold and false
  // resumes it.
  toggleHold(sessionId: string, callId: string, isOnHold: boolean): Promise<void> {
    return isOnHold ? CallControlApi.hold(sessionId, callId) : CallControlApi.resume(sessionId, callId);
  },

  async hold(sessionId: string, callId: string) {
    AppManager.validateParams('Provide a sessionId and callId to hold a call', sessionId, callId);
    // Hold and resume share one route; the body's flag alone tells them apart.
    await callBackend(callEndpoints.hold, { sessionId, callId }, { body: { hold: true } });
  },

  async resume(sessionId: string, callId: string) {
    AppManager.validateParams('Provide a sessionId and callId to resume a call', sessionId, callId);
    await callBackend(callEndpoints.hold, { sessionId, callId }, { body: { hold: false } });
  },

  async toggleDualCallHold(sessionId: string, callType: DualCallType, originCallId: string, targetCallId: string) {
    // The same object is logged and sent, so the requestId in the log can be matched with the
    // request. Each switch gets a new one.
    const body = { callType, originCallId, targetCallId, requestId: newGuid() };
    const message = `toggleDualCallHold requested ${pathOf(callEndpoints.switchCalls, { sessionId })}`;
    appLogger.debug({ logContext: 'Call Management', message, contents: body });
    await callBackend(callEndpoints.switchCalls, { sessionId }, { body });
  },

  async toggleMute(sessionId: string, callId: string) {
    AppManager.validateParams('Provide a sessionId and callId to toggleMute', sessionId, callId);
    await callBackend(callEndpoints.toggleMute, { sessionId, callId });
  },

  async toggleRecord(sessionId: string, callId: string, direction: CallDirection, isRecording: boolean) {
    const message = 'Provide a sessionId, callId, callDirection, and flag to toggleRecord';
    AppManager.validateParams(message, sessionId, callId, direction, isRecording);
    const values = { direction, sessionId, callId };
    // The flag is again the state wanted: true calls the record route, false the one that pauses
    // recording. Both take the same path values.
    await (isRecording ? callBackend(callEndpoints.record, values) : callBackend(callEndpoints.pauseRecording, values));
  },

  async getSecondLevelIvrs(sessionId: string) {
    AppManager.validateParams('Provide a sessionId to getSecondLevelIvrs', sessionId);
    const rows = (await callBackend(directoryEndpoints.ivrs, { sessionId })) ?? [];
    // A row without an id, or with id 0, is dropped because it could not be addressed. A row
    // without a name stays, with its name undefined.
    const ivrs = rows.flatMap(({ ivrId, ivrName }) => (ivrId ? { id: ivrId, name: ivrName || undefined } : []));
    // A destination's id is text while ivrs keeps the id as it came: ivrId 7 gives 7 in one and
    // '7' in the other. ConferenceApi.prepareIvr needs the number.
    const destinations = ivrs.map(({ id, name }): Destination => ({ id: String(id), name, destinationType: 'IVR' }));
    return { ivrs, destinations };
  },

  async getAdditionalCallersIdInformation(sessionId: string): Promise<CallerId[]> {
    AppManager.validateParams('Provide a sessionId to getAdditionalCallersIdInformation', sessionId);
    const rows = (await callBackend(directoryEndpoints.callerIds, { sessionId })) ?? [];
    // The new id comes after the spread, so it replaces any id in the row. It changes with each
    // fetch, so an id kept from an earlier list matches nothing in a later one.
    return rows.map((row) => ({ ...row, id: newGuid() }));
  },

  async getAvailableAgents(sessionId: string) {
    AppManager.validateParams('Provide a sessionId to getAvailableAgents', sessionId);
    const rows = (await callBackend(directoryEndpoints.agents, { sessionId })) ?? [];
    // Agents without a name are dropped. The others get an id made for this fetch, so two fetches
    // can't be compared by id; imUserId and number come from the backend.
    const agents = rows
      .filter(({ name }) => name)
      .map(({ name, number, teamName, inCallStatus, inCallStatusData, available, imUserId, soapSessionId }) => ({
        id: newGuid(),
        name,
        number,
        teamName,
        status: inCallStatus,
        activity: inCallStatusData,
        available,
        imUserId,
        soapSessionId,
      }));
    // Destinations are built from the finished agents, not from the rows, so both lists share the
    // same ids and a chosen destination leads back to its agent. Activity and soapSessionId stay
    // with the agent only.
    const destinations = agents.map(
      ({ activity: _activity, soapSessionId: _session, ...agent }): Destination => ({
        ...agent,
        destinationType: 'Agents',
      }),
    );
    return { agents, destinations };
  },
};
