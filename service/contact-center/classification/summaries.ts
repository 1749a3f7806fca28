/*
 * Answers the transcript routes of a session: recent calls, the stored summary of one earlier
 * call, and notes on a call that is over. The first and the last look the call up through callIn,
 * which lets agents reach only calls that they handled. Notes are not part of the answer to their
 * request but follow as a hub event.
 */
import { BackendErrorCode } from '#shared/contact-center/result-codes';
import { transcriptEndpoints } from '#shared/contact-center/transcripts';
import type { Session } from '../center/session';
import { BackendRefusal, type BackendRequest, sessionRoutes } from '../proxy/route';

const writingMs = 1500;

/** The one customer who has called before. */
const earlierCall = {
  customer: 'Maya Castellanos',
  transcriptionId: 'transcript-4821',
  summary: 'Asked why the November invoice lists 12 seats instead of 10. Noor promised a credit note within a week.',
};

type OfCall = Pick<BackendRequest, 'state'> & { session: Session; parameters: { callId: string } };

/**
 * An unknown id and a call that this agent never handled end in the same 404.
 */
function callIn({ state, session, parameters }: OfCall) {
  const call = state.contactCenter.switchboard.calls.find(({ id }) => id === parameters.callId);
  if (!call?.handlers.has(session.agent))
    throw new BackendRefusal(404, BackendErrorCode.RECORD_NOT_FOUND, 'This agent had no such call.');
  return call;
}

function recentCalls(request: OfCall) {
  // The date is worked out anew for each request, so the call stays 6.2 days old. The slice to 19
  // characters cuts off the milliseconds and the Z.
  const recent = {
    transcriptionId: earlierCall.transcriptionId,
    callId: 'call-4821',
    callDateUtc: new Date(Date.now() - 6.2 * 86_400_000).toISOString().slice(0, 19),
    callSecsDuration: 274,
    lastQueueName: 'Billing',
    lastAgentName: 'Noor Haddad',
    isSummaryAvailable: true,
  };
  // callIn runs whoever the customer is, so a wrong call id is refused and not answered with an
  // empty list.
  return {
    callsWithSummary: callIn(request).interaction.customer.displayName === earlierCall.customer ? [recent] : [],
  };
}

export const summaryRoutes = sessionRoutes(transcriptEndpoints, {
  recentInbound: recentCalls,
  recentOutbound: recentCalls,
  summary: ({ parameters }) =>
    parameters.transcriptionId === earlierCall.transcriptionId
      ? { errorCode: BackendErrorCode.SUCCESS, plainTextSummary: earlierCall.summary }
      : { errorCode: BackendErrorCode.RECORD_NOT_FOUND },

  requestSummary(request) {
    const { id, options, interaction, talk } = callIn(request);
    if (!options.isAssisted || talk)
      throw new BackendRefusal(409, undefined, 'Only an assisted call that is over has notes.');
    const data = {
      summary: `${interaction.customer.displayName} asked about the last invoice. The agent found two seats too many and will correct it.`,
      action_items: ['Issue a credit note for two seats', 'Confirm it by e-mail'],
    };
    const result = { workItemId: id, workItemTypeId: request.body.typeId, success: true, data };
    // The unref keeps a waiting timer from holding the process open.
    setTimeout(() => request.session.tell('AgentHub', 'TranscriptionSummaryResult', result), writingMs).unref();
  },
});
