/*
 * Gathers the handlers for calls into the one list `callRoutes`. The handlers here look up the
 * agent's call from the request, which refuses if there is none or the ids don't fit, and then
 * change the call or its talk. Ending a call and reading its dialout details work while it still
 * rings; hold, switching, muting and recording need an answered one.
 */
import { callEndpoints, dialoutEndpoints } from '#shared/contact-center/calls';
import { sessionRoutes } from '../proxy/route';
import type { CallKind } from './call';
import { conferenceRoutes } from './conference-routes';
import { refusal } from './failures';
import { forwardRoutes, transferDataRoutes } from './forward-routes';
import { answeredCallIn, boardOf, type CallRequest, callIn } from './requests';

/**
 * Makes a handler with the value already fixed, so that two endpoints without a choice in their
 * request can share the code.
 */
const setRecording = (isRecording: boolean) => (request: CallRequest) => {
  answeredCallIn(request).talk.isRecording = isRecording;
};

const controlRoutes = sessionRoutes(callEndpoints, {
  end: (request) => callIn(request).endByAgent(),
  hold: (request) => answeredCallIn(request).talk.hold(request.body.hold),
  // The origin must be the agent's own call, while the target may be the second leg or the
  // customer's audio path.
  switchCalls: (request) => answeredCallIn(request, request.body.originCallId).talk.switchTo(request.body.targetCallId),
  toggleMute(request) {
    const { talk } = answeredCallIn(request);
    talk.isMuted = !talk.isMuted;
  },
  record: setRecording(true),
  pauseRecording: setRecording(false),
});

const transactionNames: Partial<Record<CallKind, string>> = {
  callback: 'CALLBACK',
  scheduled: 'AUTODIAL',
  'click-to-dial': 'CLICK2DIAL',
};

const dialoutRoutes = sessionRoutes(dialoutEndpoints, {
  // The client's request id becomes the id of the new interaction.
  dialout: (request) =>
    boardOf(request).dialOut(request.session.agent, request.body.requestId, request.body.phoneNumber),

  serverInitiated(request) {
    const { id, kind, interaction, options } = callIn(request);
    // A kind missing from the table, such as 'inbound' or 'dial-out', has no name here and is
    // refused as not found.
    const trnName = transactionNames[kind];
    if (!trnName) throw refusal('RecordNotFound');
    return {
      dialoutId: id,
      trnName,
      destination: interaction.customer.phoneNumber,
      screenPopUrl: options.page,
      clientCallTrackingInfo: { notes: options.notes },
    };
  },
});

export const callRoutes = [
  ...controlRoutes,
  ...dialoutRoutes,
  ...forwardRoutes,
  ...transferDataRoutes,
  ...conferenceRoutes,
];
