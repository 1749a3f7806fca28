import type { Call, Conversation, Message, Presence, Sent, Voicemail } from './records';

/**
 * The WebSocket on `apiUrl`'s host that pushes what happens to the account, as JSON texts.
 * The client speaks first and only once, with an `EventsGreeting`: a token in the address would end up in logs.
 * Nothing is replayed, so a client fetches its lists again after each `ready`.
 */
export const eventsPath = '/notifications/v1/events';

export interface EventsGreeting {
  type: 'authenticate';
  accessToken: string;
}

/** The close code for a missing, bad or revoked token, and for one without the scope `events`. */
export const unauthorizedCloseCode = 4401;

/** How often `alive` comes, from `ready` on. Without it, a client can't tell a dead connection from a quiet one. */
export const signOfLifeIntervalMs = 10_000;

export type ServiceEvent =
  | { type: 'ready' }
  | { type: 'alive' }
  /** Support asks for the logs. */
  | { type: 'log.detailed.request' }
  /** A new call, and every change of its state, also one that this client asked for. */
  | { type: 'call'; call: Sent<Call> }
  | { type: 'message'; message: Sent<Message>; conversation: Sent<Conversation> }
  | { type: 'conversation-read'; conversation: Sent<Conversation> }
  | { type: 'voicemail'; voicemail: Sent<Voicemail> }
  | { type: 'voicemail-read'; voicemail: Sent<Voicemail> }
  /** Of a contact of the roster, or the own one. */
  | { type: 'presence'; contactId: string; presence?: Presence | null };
