/*
 * Finds what a call request is about and refuses when it isn't there. The checks build on one
 * another: the agent's current call, then whether it has been answered, then whether a second
 * number can be dialled. Handlers go through these helpers before they change anything, so a
 * refusal here leaves the call untouched.
 */
import type { State } from '../../state';
import type { Session } from '../center/session';
import { refusal } from './failures';
import { ivrs } from './first-data';
import type { SecondLeg } from './talk';

export interface CallRequest {
  state: State;
  session: Session;
  parameters: { sessionId: string; callId?: string; direction?: string };
}

export const boardOf = ({ state }: Pick<CallRequest, 'state'>) => state.contactCenter.switchboard;

/** The agent's call, which id and direction must fit where the request names them. */
export function callIn(request: CallRequest, callId = request.parameters.callId) {
  const call = boardOf(request).callOf(request.session.agent);
  // An omitted direction or id falls back to the call's own value and so matches. A request that
  // names neither gets whatever call the agent has.
  const { direction = call?.direction } = request.parameters;
  if (!call || (callId ?? call.id) !== call.id || direction !== call.direction) {
    throw refusal('CallerHungUpOrInvalidCallId');
  }
  return call;
}

export function answeredCallIn(request: CallRequest, callId?: string) {
  const call = callIn(request, callId);
  if (!call.talk) throw refusal('OperationIsDisabled');
  return { call, talk: call.talk };
}

/** Ends when the party has answered, so that the agent learns of one who doesn't. */
export function dialNumber(request: CallRequest, reason: SecondLeg['reason'], phoneNumber: string, timeoutMs: number) {
  const { talk } = answeredCallIn(request);
  const { callees } = boardOf(request);
  // Checked before `dialSecond`, which drops a standing second leg first: a busy number thus
  // leaves the earlier consultation intact.
  if (callees.isBusy(phoneNumber)) throw refusal('LineIsBusy');
  const party = { ...callees.partyAt(phoneNumber), phoneNumber };
  // The signal belongs to the new leg, so dropping that leg also aborts the dialling.
  return talk.dialSecond(reason, party, (signal) => callees.dial(phoneNumber, timeoutMs, signal));
}

export function ivrWith(id: string | number) {
  const ivr = ivrs.find(({ ivrId }) => String(ivrId) === String(id));
  if (!ivr) throw refusal('RecordNotFound');
  return ivr;
}
