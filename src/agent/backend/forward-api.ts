/*
 * Forwards calls to a phone number, a queue or an IVR through the backend's forward endpoints. The
 * methods check their parameters before they call callBackend, and a failure of either reaches the
 * caller. Forwards to a number also build a body with the shown identity, the coded destination
 * and the ring timeout.
 */
import { type CallTransferMode, forwardEndpoints } from '#shared/contact-center/calls';
import { appLogger, type CallDirection, type Caller, TransferStatusMode } from '../model';
import { CALLERS_ID, type CallerId } from '../state';
import { callBackend } from './call-backend';
import { AppManager } from './gateway';

/** For how long a destination may ring, unless the personal settings say otherwise. */
export const defaultRingTimeoutMs = 45_000;

export interface NumberForward {
  caller: Caller;
  callerId: CallerId | undefined;
  transferMode: CallTransferMode;
  destinationNumber: string | undefined;
  transferStatusMode: TransferStatusMode | undefined;
  timeout?: number;
}

/** What the destination of a forward or of a conference leg sees. */
export function callingIdentity(callerId: CallerId | undefined, caller: Caller) {
  // With the id CALLERS_ID the destination sees the caller's own name and number, otherwise those
  // of the chosen id. Without a chosen id both are undefined.
  return callerId?.id === CALLERS_ID
    ? { callingName: caller.name, callingNumber: caller.number }
    : { callingName: callerId?.callingName, callingNumber: callerId?.callingNumber };
}

/**
 * The number 123 gives "$xfer-P-0-123$" in the mode Check and "$xfer-P-1-123$" in every other,
 * including an undefined one.
 */
const transferDestinationCode = (number: string, mode: TransferStatusMode | undefined) =>
  `$xfer-P-${mode === TransferStatusMode.Check ? 0 : 1}-${number}$`;

/**
 * A timeout of 0 counts as not given and becomes 45000, since `||` is used and not `??`.
 */
function bodyOf({
  caller,
  callerId,
  transferMode,
  destinationNumber = '',
  transferStatusMode,
  timeout,
}: NumberForward) {
  const { callingName, callingNumber } = callingIdentity(callerId, caller);
  return {
    callId: caller.callId ?? '',
    orgName: callingName,
    orgNumber: callingNumber,
    callTransferMode: transferMode,
    dstNumber: transferDestinationCode(destinationNumber, transferStatusMode),
    timeout: timeout || defaultRingTimeoutMs,
  };
}

/**
 * The type lets callerId and destinationNumber be undefined, but this check refuses them. Null and
 * an empty string pass validateParams.
 */
function validateForward(operation: string, forward: NumberForward, ...others: unknown[]): void {
  const { caller, callerId, transferMode, destinationNumber } = forward;
  const message = `Provide a sessionId, caller, transferMode, and destinationNumber to ${operation}`;
  AppManager.validateParams(message, caller, callerId, transferMode, destinationNumber, ...others);
}

/**
 * A transfer mode without a text here is forwarded without a log entry.
 */
const logTexts: Partial<Record<CallTransferMode, string>> = {
  BLIND: 'Making cold transfer',
  CONTROLLED_START: 'Making warm transfer',
  CONTROLLED_COMPLETE: 'Completing warm transfer',
};

/**
 * The second item only names the id in the error message. The request sends it as ivrId, for
 * surveys too.
 */
const ivrForwards = {
  Ivr: [forwardEndpoints.toIvr, 'ivrId'],
  DataIvr: [forwardEndpoints.toDataIvr, 'ivrId'],
  SurveyIvr: [forwardEndpoints.toSurveyIvr, 'surveyId'],
} as const;

/**
 * Direction and kind are fixed when ForwardApi is built, and the returned function is the API
 * method. "inbound" and "SurveyIvr" give the name inboundToSurveyIvr in the message.
 */
const toIvr =
  (direction: CallDirection, kind: keyof typeof ivrForwards) =>
  async (sessionId: string, callId: string, ivrId: string) => {
    const [endpoint, idName] = ivrForwards[kind];
    const message = `Provide a sessionId, callId, and ${idName} to ${direction}To${kind}`;
    AppManager.validateParams(message, sessionId, callId, ivrId);
    await callBackend(endpoint, { direction, sessionId, callId, ivrId });
  };

export const ForwardApi = {
  async inboundToThirdParty(sessionId: string, forward: NumberForward) {
    // Only the inbound forward insists on a transferStatusMode. An outbound one without it is sent
    // with the code 1.
    validateForward('inboundToThirdParty', forward, sessionId, forward.transferStatusMode);
    const body = bodyOf(forward);
    const message = logTexts[forward.transferMode];
    if (message) appLogger.info({ logContext: 'Call Transfer', message, contents: body });
    // The same timeout goes into the body and to callBackend as ringMs, so both work with one ring
    // time.
    await callBackend(forwardEndpoints.toNumber, { direction: 'inbound', sessionId }, { body, ringMs: body.timeout });
  },

  async outboundToThirdParty(sessionId: string, forward: NumberForward) {
    validateForward('outboundToThirdParty', forward, sessionId);
    const body = bodyOf(forward);
    await callBackend(forwardEndpoints.toNumber, { direction: 'outbound', sessionId }, { body, ringMs: body.timeout });
  },

  async inboundToQueue(sessionId: string, callId: string, queueId: string) {
    AppManager.validateParams('Provide a sessionId, callId, and queueId to inboundToQueue', sessionId, callId, queueId);
    await callBackend(forwardEndpoints.toQueue, { sessionId, callId, queueId });
  },

  inboundToIvr: toIvr('inbound', 'Ivr'),
  inboundToDataIvr: toIvr('inbound', 'DataIvr'),
  inboundToSurveyIvr: toIvr('inbound', 'SurveyIvr'),
  outboundToIvr: toIvr('outbound', 'Ivr'),
  outboundToDataIvr: toIvr('outbound', 'DataIvr'),
  outboundToSurveyIvr: toIvr('outbound', 'SurveyIvr'),
};
