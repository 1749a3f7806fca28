/*
 * Keeps the main process's listeners and handlers by channel, and calls them with what pages
 * deliver. `messages` fills the emitter and the two maps that `incoming` reads, so a registration
 * counts for all pages. A sent message reaches each listener of its channel, while `invoke` and
 * `ask` run a single handler and give its encoded value or its failure as an outcome.
 */
import { EventEmitter } from 'node:events';
import type { MessageEvent, MessageListener, Messages } from '../api/messages';
import { encode, failure, type Outcome } from '../common/values';

type Handler = (event: MessageEvent, ...args: unknown[]) => unknown;

// Channels get a prefix: an emitter treats names such as "error" specially, and pages choose the names.
const listeners = new EventEmitter().setMaxListeners(0);
const eventOf = (channel: string) => `channel ${channel}`;
const handlers = new Map<string, Handler>();
const answerers = new Map<string, Handler>();

export const messages: Messages = {
  on: (channel, listener: MessageListener) => void listeners.on(eventOf(channel), listener),
  off: (channel, listener) => void listeners.off(eventOf(channel), listener),
  handle(channel, handler) {
    if (handlers.has(channel)) throw new Error(`The channel "${channel}" already has a handler`);
    handlers.set(channel, handler);
  },
  // Unlike `handle`, a second call replaces the first answerer without an error.
  answer: (channel, handler) => void answerers.set(channel, handler),
  emit: (channel) => void listeners.emit(eventOf(channel)),
  removeAll(channel) {
    listeners.removeAllListeners(eventOf(channel));
    handlers.delete(channel);
    answerers.delete(channel);
  },
};

async function outcomeOf(table: Map<string, Handler>, channel: string, ...call: Parameters<Handler>): Promise<Outcome> {
  try {
    const handler = table.get(channel);
    if (!handler) throw new Error(`The channel "${channel}" has no handler`);
    // Awaited inside the `try`, so that a handler's rejected promise becomes a failure outcome
    // too.
    return { value: encode(await handler(...call)) };
  } catch (error) {
    return failure(error);
  }
}

/** The other end of `messages`, where pages deliver. */
export const incoming = {
  send: (channel: string, event: MessageEvent, args: unknown[]) => listeners.emit(eventOf(channel), event, ...args),
  invoke: (channel: string, event: MessageEvent, args: unknown[]) => outcomeOf(handlers, channel, event, ...args),
  ask: (channel: string, event: MessageEvent) => outcomeOf(answerers, channel, event),
};
