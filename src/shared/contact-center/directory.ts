/*
 * Describes the lists that a session can read from the backend: agents, IVRs, caller ids,
 * phonebook rows and queues. Each route is a GET whose `:sessionId` must be filled in first.
 * `answering` attaches the type of the answer for the compiler only, so the rows arrive unchecked
 * and their optional fields may really be missing.
 */
import { answering, endpoint } from './endpoint';

/** A queue's `queueTypeId` is the position of its type here. */
export const queueTypes = ['Voice', 'Chat', 'Email'] as const;
/**
 * Derived from the list, whose order is part of the contract: id 0 is Voice, 1 is Chat, 2 is
 * Email, and 3 would give undefined. A new type belongs at the end.
 */
export type QueueType = (typeof queueTypes)[number];

export interface BackendQueue {
  queueId?: number;
  queueName?: string;
  /**
   * Voice has the id 0, which is falsy, so a missing id must be told apart by comparing with
   * undefined.
   */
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

export interface BackendAgent {
  name?: string;
  number?: string;
  teamName?: string;
  inCallStatus?: string;
  /** The name of a custom activity. */
  inCallStatusData?: string;
  available?: boolean;
  imUserId?: string;
  soapSessionId?: string;
}

export interface BackendIvr {
  ivrId?: number;
  ivrName?: string;
}

export interface BackendCallerId {
  callingName: string;
  callingNumber: string;
  callerIdType: 'Global' | 'Team' | 'Other';
}

export const directoryEndpoints = {
  agents: endpoint('GET', '/api/session/active/agents/:sessionId', { answer: answering<BackendAgent[]>() }),
  ivrs: endpoint('GET', '/api/session/ivr/:sessionId', { answer: answering<BackendIvr[]>() }),
  callerIds: endpoint('GET', '/api/session/id/information/:sessionId', { answer: answering<BackendCallerId[]>() }),
  phonebook: endpoint('GET', '/api/session/phonebook/:sessionId', { answer: answering<BackendPhonebookRow[]>() }),
  queues: endpoint('GET', '/api/session/queues/:sessionId', { answer: answering<BackendQueue[]>() }),
};
