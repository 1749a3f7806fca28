import { answering, endpoint } from './endpoint';

/** A queue's `queueTypeId` is the position of its type here. */
export const queueTypes = ['Voice', 'Chat', 'Email'] as const;
export type QueueType = (typeof queueTypes)[number];

export interface BackendQueue {
  queueId?: number;
  queueName?: string;
  queueTypeId?: number;
  totalAvailable?: number;
  totalLoggedOn?: number;
  totalQueued?: number;
}

export interface BackendPhonebookRow {
  id?: string;
  firstName?: string;
  lastName?: string;
  title?: string;
  location?: string;
  mailbox?: string;
  extension?: string;
  did?: string;
  mobilePhoneNo?: string;
}

export const directoryEndpoints = {
  phonebook: endpoint('GET', '/api/session/phonebook/:sessionId', { answer: answering<BackendPhonebookRow[]>() }),
  queues: endpoint('GET', '/api/session/queues/:sessionId', { answer: answering<BackendQueue[]>() }),
};
