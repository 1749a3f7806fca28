/*
 * Defines the fixed set of people and decides who counts as one of them. Accounts copy their
 * contacts from here, while messages, calls and voicemails carry only the short form of a person.
 * Names typed into a control are resolved against the same set.
 */
import { createHash } from 'node:crypto';
import type { Contact, Party, PresenceStatus, Sent } from '#shared/service-api/records';

/**
 * `line` must have three digits to complete the phone number, and must differ per person: 110
 * gives `740110` and `+1 202 555 0110`.
 */
export function person(
  id: string,
  displayName: string,
  jobTitle: string,
  line: number,
  status: PresenceStatus,
): Contact {
  return {
    id,
    legacyId: `${740_000 + line}`,
    displayName,
    jobTitle,
    email: `${id}@halden.example`,
    phoneNumber: `+1 202 555 0${line}`,
    presence: { status },
  };
}

/** Of the company that all these people work for. */
export const accountGuid = '5d0c7e52-3b1a-4f86-9c47-a2e9b6d1f038';

/**
 * Each key equals the person's id. Ruth has no email, so that case occurs among the contacts too.
 */
export const people = {
  user: person('user', 'Robin Ashby', 'Project manager', 100, 'online'),
  agent: person('agent', 'Sam Okafor', 'Support agent', 101, 'online'),
  supervisor: person('supervisor', 'Dana Lindqvist', 'Support supervisor', 102, 'online'),
  amara: person('amara', 'Amara Nwosu', 'Product designer', 110, 'online'),
  elena: person('elena', 'Elena Marchetti', 'Account executive', 111, 'busy'),
  jonas: person('jonas', 'Jonas Weidner', 'Network engineer', 112, 'away'),
  kenji: person('kenji', 'Kenji Morita', 'Finance lead', 113, 'dnd'),
  lucia: person('lucia', 'Lucía Herrera', 'Customer success', 114, 'online'),
  pieter: person('pieter', 'Pieter de Wit', 'Office manager', 115, 'offline'),
  ruth: { ...person('ruth', 'Ruth Bergström', 'Warehouse lead', 116, 'inMeeting'), email: null },
};

/**
 * Picks the three fields by name, so that presence, email and job title don't travel with every
 * message.
 */
export function asParty<Of extends Sent<Party>>({ id, displayName, phoneNumber }: Of): Pick<Of, keyof Party> {
  return { id, displayName, phoneNumber };
}

/**
 * Compares ids only; a stranger who bears a colleague's name is not handled here but in
 * `partyNamed`.
 */
export function isColleague({ id }: Pick<Party, 'id'>): boolean {
  return Object.values(people).some((colleague) => colleague.id === id);
}

/** Somebody known by that id or name; else a stranger of that name. */
export function partyNamed(name: string): Party {
  // The match is exact: `jonas` and `Jonas Weidner` are found, `Jonas` is a stranger.
  const known = Object.values(people).find(({ id, displayName }) => name === id || name === displayName);
  if (known) return asParty(known);
  // Derived from the name, so that the same stranger gets the same id each time and further
  // messages join the same conversation.
  const id = createHash('sha256').update(name).digest('hex').slice(0, 12);
  return { id, displayName: name, phoneNumber: '+1 202 555 0199' };
}
