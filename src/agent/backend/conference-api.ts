/*
 * Reads the members of a conference and sends the steps that build one: prepare a leg to a number
 * or an IVR, complete it, or remove a member. Both kinds of leg pass through one helper that
 * settles the ring time.
 */
import { type BackendConferenceMember, conferenceEndpoints } from '#shared/contact-center/calls';
import type { ConferenceMember } from '../model';
import { callBackend } from './call-backend';
import { defaultRingTimeoutMs } from './forward-api';

interface Leg {
  callingName?: string;
  callingNumber?: string;
  milliSecondsTimeout?: number;
}

/**
 * The same time goes into the body for the backend and into ringMs for the gateway, so the two
 * can't disagree. Only a missing time-out gets the default of 45,000; 0 is kept, which is why this
 * uses ?? and not ||.
 */
function ringing<Of extends Leg>(leg: Of) {
  const ringMs = leg.milliSecondsTimeout ?? defaultRingTimeoutMs;
  return { body: { ...leg, milliSecondsTimeout: ringMs }, ringMs };
}

const mapConferenceMember = (member: BackendConferenceMember): ConferenceMember => ({
  id: member.memberId,
  name: member.orgName,
  number: member.destinationNumber,
  isOrganizer: member.isOrganizer,
  isRequired: member.isRequired,
  destinationType: 'Conference Member',
});

export const ConferenceApi = {
  async get(sessionId: string) {
    return ((await callBackend(conferenceEndpoints.members, { sessionId })) ?? []).map(mapConferenceMember);
  },
  prepare: (sessionId: string, leg: Leg & { destPhoneNumber: string }) =>
    callBackend(conferenceEndpoints.prepare, { sessionId }, ringing(leg)),
  prepareIvr: (sessionId: string, leg: Leg & { ivrId: number }) =>
    callBackend(conferenceEndpoints.prepareIvr, { sessionId }, ringing(leg)),
  complete: (sessionId: string, body: { accepted: boolean }) =>
    callBackend(conferenceEndpoints.complete, { sessionId }, { body }),
  remove: (sessionId: string, memberId: string) => callBackend(conferenceEndpoints.remove, { sessionId, memberId }),
};
