/*
 * Serves the conference requests on the agent's answered call. `prepare` or `prepareIvr` dials a
 * second party, then `complete` either makes it a guest or returns the agent to the customer. The
 * guests' map is the shared state: its keys are the member ids that `members` lists and `remove`
 * takes.
 */
import { randomUUID } from 'node:crypto';
import { DialingReason } from '#shared/contact-center/call-events';
import { conferenceEndpoints } from '#shared/contact-center/calls';
import type { Party } from '#shared/service-api/records';
import { sessionRoutes } from '../proxy/route';
import { refusal } from './failures';
import { answeredCallIn, dialNumber, ivrWith } from './requests';

const member = (memberId: string, { displayName, phoneNumber }: Party) => ({
  memberId,
  orgName: displayName,
  destinationNumber: phoneNumber,
});

export const conferenceRoutes = sessionRoutes(conferenceEndpoints, {
  members(request) {
    const { call, talk } = answeredCallIn(request);
    const { person } = request.session.agent;
    return [
      { ...member(person.id, person), isOrganizer: true, isRequired: true },
      { ...member(call.id, call.interaction.customer), isRequired: true },
      ...[...talk.guests].map(([id, guest]) => member(id, guest)),
    ];
  },

  prepare: (request) =>
    dialNumber(request, DialingReason.Conference, request.body.destPhoneNumber, request.body.milliSecondsTimeout),

  prepareIvr(request) {
    const { ivrId, ivrName } = ivrWith(request.body.ivrId);
    const party = { id: `ivr-${ivrId}`, displayName: ivrName, phoneNumber: String(ivrId) };
    // The callback reports no failure and does not wait, so a phone menu picks up at once.
    return answeredCallIn(request).talk.dialSecond(DialingReason.Conference, party, async () => undefined);
  },

  complete(request) {
    const { talk } = answeredCallIn(request);
    if (request.body.accepted) talk.guests.set(randomUUID(), talk.takeSecond(DialingReason.Conference));
    else talk.backToCustomer();
  },

  remove(request) {
    // Only guests are in this map, so asking to remove the agent or the customer gives
    // `RecordNotFound`.
    if (!answeredCallIn(request).talk.guests.delete(request.parameters.memberId)) throw refusal('RecordNotFound');
  },
});
