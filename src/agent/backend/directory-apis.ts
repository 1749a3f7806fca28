/*
 * Reads the phonebook and the queues and turns their rows into destinations. Phonebook rows are
 * trimmed and those that can't be identified are dropped. Queues come back twice, as detailed
 * queues and as destinations, with different rules for zeros.
 */
import {
  type BackendPhonebookRow,
  type BackendQueue,
  directoryEndpoints,
  queueTypes,
} from '#shared/contact-center/directory';
import type { Destination } from '../model';
import { callBackend } from './call-backend';
import { AppManager } from './gateway';

/**
 * Blank text counts as missing, so '  ' becomes undefined.
 */
const trimmed = (text?: string) => text?.trim() || undefined;

function mapPhonebookRow(row: BackendPhonebookRow): Destination[] {
  const id = trimmed(row.id);
  // join writes an undefined part as empty text, so a row with only the last name 'Noor' gives '
  // Noor', and the outer trim removes the space.
  const name = trimmed([row.firstName, row.lastName].map(trimmed).join(' '));
  if (!id || !name) return [];
  // The keys become the type of each number, and their order here is the order in the list. Blank
  // numbers are left out.
  const byType = { extension: trimmed(row.extension), landline: trimmed(row.did), mobile: trimmed(row.mobilePhoneNo) };
  const numbers = Object.entries(byType).flatMap(([type, value]) => (value ? { type, value } : []));
  const details = { emailAddress: trimmed(row.mailbox), location: trimmed(row.location), title: trimmed(row.title) };
  return [{ id, name, numbers, destinationType: 'Contact Center', ...details }];
}

export const PhonebookApi = {
  async get(sessionId: string): Promise<Destination[]> {
    AppManager.validateParams('Please provide a sessionId to get the phonebook', sessionId);
    const rows = (await callBackend(directoryEndpoints.phonebook, { sessionId })) ?? [];
    return rows.flatMap(mapPhonebookRow);
  },
};

const typeOf = ({ queueTypeId }: BackendQueue) => queueTypes[queueTypeId ?? -1];

/**
 * A count of 0 becomes undefined here, whereas a queue destination reports 0 for a missing
 * totalLoggedOn.
 */
const mapQueue = (queue: BackendQueue) => ({
  name: queue.queueName,
  id: queue.queueId,
  totalAvailable: queue.totalAvailable || undefined,
  totalLoggedOn: queue.totalLoggedOn || undefined,
  totalQueued: queue.totalQueued || undefined,
  type: typeOf(queue),
});

/**
 * The count may come as text or be missing: '12' gives 12, and undefined parses to NaN, which
 * becomes 0.
 */
const mapQueueDestination = (queue: BackendQueue): Destination => ({
  name: queue.queueName,
  id: String(queue.queueId),
  destinationType: 'Queues',
  totalLoggedOn: Number.parseInt(String(queue.totalLoggedOn), 10) || 0,
  queueType: typeOf(queue),
});

export const QueuesApi = {
  async get(sessionId: string) {
    const queues = (await callBackend(directoryEndpoints.queues, { sessionId })) ?? [];
    // Queue id 0 is dropped from the queues but kept among the destinations, where its id is '0'.
    // A queue without an id appears in neither.
    return {
      queues: queues.filter(({ queueId }) => queueId).map(mapQueue),
      destinations: queues.filter(({ queueId }) => queueId || queueId === 0).map(mapQueueDestination),
    };
  },
};
