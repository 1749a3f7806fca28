/*
 * Describes whom or what a call can go to, tells the kinds apart, and combines agents and contacts
 * that stand for the same person. The predicates made by hasType() look only at destinationType,
 * and the key and merge functions build on them. getDestinationKey() decides what counts as the
 * same destination: indexDestinations() uses it, and mergeContactsIntoDestinations() finds its
 * matches through that index. The merges return copies and leave the objects passed in unchanged.
 */
import type { QueueType } from '#shared/contact-center/directory';

export type DestinationType = 'Contact Center' | 'Company' | 'Agents' | 'Queues' | 'IVR' | 'Conference Member';

export const CONFERENCE_DESTINATION_TYPES: readonly DestinationType[] = ['Contact Center', 'IVR', 'Agents', 'Company'];

export interface Presence {
  status: string;
  sourcePriority?: number;
}

export interface DestinationNumber {
  type: string;
  value: string;
}

/** Whom or what a call can be sent to. Which of the optional members it has depends on its type. */
export interface Destination {
  id: string;
  name?: string;
  destinationType: DestinationType;
  numbers?: DestinationNumber[];
  number?: string;
  imUserId?: string;
  avatar?: string;
  title?: string;
  department?: string;
  location?: string;
  emailAddress?: string;
  presence?: Presence;
  teamName?: string;
  status?: string;
  available?: boolean;
  /** What an agent is invited to a chat by. */
  soapSessionId?: string;
  mergedWithContact?: boolean;
  totalLoggedOn?: number;
  queueType?: QueueType;
}

/** Older hosts name their contacts' type "Mirrow". */
export type HostContact = Omit<Destination, 'destinationType'> & { destinationType: DestinationType | 'Mirrow' };

export interface ConferenceMember extends Destination {
  isOrganizer?: boolean;
  isRequired?: boolean;
}

export interface SelectedDestination {
  contact?: Destination;
  number?: string;
  type?: string;
}

/**
 * Takes the types first and returns the predicate. A destination without a type matches none of
 * them, so partial objects can be passed.
 */
const hasType =
  (...types: DestinationType[]) =>
  ({ destinationType }: Partial<Destination>) =>
    !!destinationType && types.includes(destinationType);

export const isCompanyOrContactCenterDestination = hasType('Contact Center', 'Company');
export const isAgentDestination = hasType('Agents');
export const isQueueDestination = hasType('Queues');
export const isIvrDestination = hasType('IVR');
export const isConferenceMember = hasType('Conference Member');

export function hasImUserId(destination: Destination): boolean {
  return !!destination.imUserId;
}

export function isMergedWithContact(destination: Destination): boolean {
  // The flag counts for people only: on a queue, IVR or conference member it is ignored.
  const isPerson = isCompanyOrContactCenterDestination(destination) || isAgentDestination(destination);
  return isPerson && !!destination.mergedWithContact;
}

export function hasPresence(destination: Destination): boolean {
  // An agent's presence counts only once the agent is merged with a contact. An agent that has a
  // presence but no mergedWithContact gives false.
  const isContact = isCompanyOrContactCenterDestination(destination) || isMergedWithContact(destination);
  return isContact && !!destination.presence;
}

/** Queues and IVRs are numbered apart, and from people. */
export function getDestinationKey(destination: Destination): string {
  const { id, imUserId, destinationType } = destination;
  // The type goes into the key, so queue 7 becomes "Queues 7" and IVR 7 becomes "IVR 7", and
  // neither collides with a person whose id is 7.
  if (isQueueDestination(destination) || isIvrDestination(destination)) return `${destinationType} ${id}`;
  return imUserId || id;
}

/**
 * Of destinations with the same key the last one wins, but it takes the place of the first in the
 * order.
 */
export function indexDestinations(destinations: readonly Destination[]): Map<string, Destination> {
  return new Map(destinations.map((destination) => [getDestinationKey(destination), destination]));
}

export function appendContactProperties(agent: Destination, contact: Destination): Destination {
  // Guards against giving one person the details of another. Two missing ids are equal too, and
  // pass.
  if (agent.imUserId !== contact.imUserId) {
    throw new Error(
      "[callDestinations] [appendContactProperties] agentDestination and agentContact must have same 'imUserId'",
    );
  }
  const { avatar, location, department, title, emailAddress, numbers, imUserId } = contact;
  // The agent keeps its id, name and type. The contact's values replace the agent's even when they
  // are undefined, so a title that only the agent had is lost.
  return { ...agent, avatar, location, department, title, emailAddress, numbers, imUserId, mergedWithContact: true };
}

export function mergeContactsIntoDestinations(
  destinations: Destination[],
  contacts: readonly Destination[],
): Destination[] {
  // Here the caller gets its own array back; otherwise a new one, in which destinations with equal
  // keys have become one.
  if (contacts.length === 0) return destinations;
  const byKey = indexDestinations(destinations);
  for (const { imUserId = '', avatar, presence } of contacts) {
    const destination = byKey.get(imUserId);
    // Setting an existing key keeps its position, so the order of the list doesn't change.
    // Contacts that match nothing are dropped, and mergedWithContact is not set here.
    if (destination) byKey.set(imUserId, { ...destination, avatar, presence });
  }
  return [...byKey.values()];
}
