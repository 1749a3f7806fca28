/*
 * Lets a request from outside switch the recording of the running call. The handler checks the
 * session, the call, its id, the hold and the present recording in turn, and answers with the code
 * of the first check that fails. 'Success' only means that the toggle was dispatched, as the
 * answer is given before the backend has taken it.
 */
import type { AcknowledgementCode } from '#shared/contact-center/hubs';
import type { CustomRequestHandler } from '../../backend';
import { CallMode, equalsIgnoreCase } from '../../model';
import { callStateActions, selectCallState } from '../../state';
import { callLog } from './call-log';

/**
 * Undefined is in the type so that a call without a mode can be looked up. It is not in the list,
 * so such a call is declined.
 */
const recordableModes: (CallMode | undefined)[] = [
  CallMode.Active,
  CallMode.OnConference,
  CallMode.ConferenceDialling,
  CallMode.TransferDialling,
];

function decline(code: AcknowledgementCode, why: string, contents?: unknown): AcknowledgementCode {
  callLog.info(`Decline event. ${why}`, contents);
  return code;
}

/** An outside system wants the recording started or stopped. */
export const recordingRequest =
  (shallRecord: boolean): CustomRequestHandler =>
  ({ store, sessionId }, callId) => {
    const { caller, mode, isOnHold, isRecording } = selectCallState(store.getState()).firstCall;
    if (!sessionId) return decline('SessionIsInvalid', "There's no a valid session.");
    if (!caller.callId || !recordableModes.includes(mode))
      return decline('OperationAborted', "There's no an active call.");
    if (!equalsIgnoreCase(callId, caller.callId))
      return decline('CallerHungUpOrInvalidCallId', 'Invalid call ID', { callId });
    if (isOnHold.value) return decline('OperationAborted', 'Call is on hold');
    if (shallRecord && isRecording.value) return decline('OperationAborted', 'Call is already being recorded');
    if (!shallRecord && !isRecording.value) return decline('RecordNotFound', 'Call is not being recorded');
    store.dispatch(callStateActions.toggleRecordRequested(shallRecord));
    return 'Success';
  };
