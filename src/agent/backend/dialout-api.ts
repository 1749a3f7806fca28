/*
 * Starts outbound calls and reads the details of calls that the server began. The transaction name
 * in such an answer is translated to the client's call type through a fixed table.
 */
import { dialoutEndpoints } from '#shared/contact-center/calls';
import { ServerInitiatedCallType } from '../model';
import type { OutboundCall, ServerInitiatedDialoutInfo } from '../state';
import { callBackend } from './call-backend';
import { AppManager } from './gateway';

/**
 * A Map finds only the names entered here, never members inherited from Object. Its key type
 * admits undefined, so a missing name can be looked up without a check.
 */
const typesByTransaction = new Map<string | undefined, ServerInitiatedCallType>([
  ['CALLBACK', ServerInitiatedCallType.CallbackCall],
  ['AUTODIAL', ServerInitiatedCallType.ScheduledOutboundCall],
  ['CLICK2DIAL', ServerInitiatedCallType.Click2Dial],
]);

export const DialoutApi = {
  async dialout(sessionId: string, outboundCall: OutboundCall) {
    AppManager.validateParams('Provide a sessionId and outboundCall to dialOut', sessionId, outboundCall);
    // Only these four members are sent; anything else the outboundCall carries stays in the
    // client.
    const { requestId, phoneNumber, callingName, callingNumber } = outboundCall;
    const body = { requestId, phoneNumber, callingName, callingNumber };
    await callBackend(dialoutEndpoints.dialout, { sessionId }, { body });
  },

  async getServerInitiatedDialoutInfo(
    sessionId: string,
    callId: string,
  ): Promise<ServerInitiatedDialoutInfo | undefined> {
    AppManager.validateParams('Provide a sessionId and callId to getServerInitiatedDialoutInfo', sessionId, callId);
    const info = await callBackend(dialoutEndpoints.serverInitiated, { sessionId, callId });
    if (!info) return undefined;
    const { dialoutId, extraInfo, destination, screenPopUrl, trnName } = info;
    // The tracking info may be absent; the empty object then yields four undefined members, so the
    // result still has a clientCallTrackingInfo.
    const { callerType, mainSubject, subSubject, notes } = info.clientCallTrackingInfo ?? {};
    const clientCallTrackingInfo = { callerType, mainSubject, subSubject, notes };
    // An unknown transaction leaves the type undefined and the other details are still returned.
    const type = typesByTransaction.get(trnName);
    return { dialoutId, clientCallTrackingInfo, extraInfo, destination, screenPopUrl, type };
  },
};
