/*
 * Handles the requests that move an answered call away from the agent, and the transfer
 * information that goes with it. A forward first finds the agent's call, then checks the
 * destination, and last hands the call over, so a refused destination leaves the call where it
 * was. A consulted transfer spans several requests, whose shared state is the second leg kept in
 * the call's talk. Transfer data is looked up separately among all remembered calls.
 */
import { DialingReason } from '#shared/contact-center/call-events';
import { forwardEndpoints, transferDataEndpoints } from '#shared/contact-center/calls';
import { sessionRoutes } from '../proxy/route';
import { refusal } from './failures';
import { transferFields } from './first-data';
import { answeredCallIn, boardOf, type CallRequest, dialNumber, ivrWith } from './requests';

function toIvr(request: CallRequest & { parameters: { ivrId: string } }): void {
  answeredCallIn(request).call.forward(ivrWith(request.parameters.ivrId).ivrName);
}

export const forwardRoutes = sessionRoutes(forwardEndpoints, {
  async toNumber(request) {
    const { callId, callTransferMode, dstNumber, timeout } = request.body;
    const { call, talk } = answeredCallIn(request, callId);
    const { callees } = boardOf(request);
    // Cuts the ten characters of the prefix and the last character: '$xfer-P-0-5550150$' becomes
    // '5550150'. The slice goes by length alone and compares nothing.
    const number = dstNumber.slice('$xfer-P-0-'.length, -1);
    switch (callTransferMode) {
      case 'BLIND':
        if (callees.isBusy(number)) throw refusal('LineIsBusy');
        return call.forward(callees.partyAt(number).displayName);
      case 'CONTROLLED_START':
        // The response waits until the party answers, and a failed dialling rejects it.
        return dialNumber(request, DialingReason.Transfer, number, timeout);
      case 'CONTROLLED_COMPLETE':
        // `takeSecond` throws unless a transfer leg has been answered, and it runs before the
        // forward, so completing too early leaves the call with the agent.
        return call.forward(talk.takeSecond(DialingReason.Transfer).displayName);
      case 'CONTROLLED_ABORT':
        return talk.backToCustomer();
    }
  },

  toIvr,
  toDataIvr: toIvr,
  toSurveyIvr: toIvr,

  toQueue(request) {
    const { center, parameters } = request;
    const { call } = answeredCallIn(request);
    // The id from the path is text, so the numeric queue id is compared as a string. A chat or
    // e-mail queue counts as not found.
    const queue = center.queues.find(({ id, type }) => type === 'Voice' && String(id) === parameters.queueId);
    if (call.direction !== 'inbound') throw refusal('OperationIsDisabled');
    if (!queue) throw refusal('RecordNotFound');
    if (center.agentsIn(queue).length === 0) throw refusal('QueueUnattended');
    call.forward(queue.name, queue);
  },
});

/** Also when it has left the agent: the information is saved after the forward. */
function handledCallIn(request: CallRequest) {
  const { callId, direction } = request.parameters;
  // Takes the latest call with this id from the whole list, because `callOf` finds a call only
  // while its interaction still names the agent.
  const call = boardOf(request).calls.findLast(({ id }) => id === callId);
  if (!call?.handlers.has(request.session.agent) || call.direction !== direction) throw refusal('RecordNotFound');
  return call;
}

export const transferDataRoutes = sessionRoutes(transferDataEndpoints, {
  template: (request) => ({
    dataEntryMode: boardOf(request).transferEntryMode,
    clientTransferInformationFieldDefinitionList: transferFields,
  }),
  saved: (request) => ({ clientTransferInformationFieldDataList: handledCallIn(request).transferFields }),
  save(request) {
    handledCallIn(request).transferFields = request.body.clientTransferInformationFieldDataList;
  },
});
