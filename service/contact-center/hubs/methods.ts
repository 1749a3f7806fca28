/*
 * Answers the calls that hub clients send as JSON texts. A text is checked for its form, its hub
 * and method are looked up in one table, and the result or the error goes into a frame with the
 * call's id. `registerClient` ties a connection to a session, which `done` relies on afterwards.
 */
import * as v from 'valibot';
import { acknowledgementCodes } from '#shared/contact-center/hubs';
import type { Center } from '../center/center';
import type { HubConnection } from './connection';

const call = v.object({ H: v.string(), M: v.string(), A: v.array(v.unknown()), I: v.union([v.string(), v.number()]) });
/**
 * A missing and a null `Message` both come out as the default string.
 */
const acknowledgement = v.object({
  ErrorCode: v.picklist(acknowledgementCodes),
  Message: v.optional(v.nullable(v.string(), ''), ''),
});

type Method = (center: Center, connection: HubConnection, ...args: unknown[]) => unknown;

/** What clients can call, in lower case. */
const methods: Record<string, Method> = {
  'queuehub.registerclient'(center, connection, sessionId) {
    const session = center.sessionOf(sessionId);
    if (!session) throw new Error('SessionIsInvalid');
    // Registering again for the same session is fine, but a connection that is still the client of
    // one session cannot move to another.
    if (connection.session?.client === connection && connection.session !== session) {
      throw new Error('This connection belongs to another session.');
    }
    connection.session = session;
    session.changeClient(connection);
    center.changed();
  },

  'agenthub.requestversion': (center) => center.settings.version,

  'agenthub.done'(center, connection, sessionId, answer) {
    const session = center.sessionOf(sessionId);
    // Only the connection that is now the session's client may acknowledge; one that was replaced
    // is turned away.
    if (session?.client !== connection) throw new Error('SessionIsInvalid');
    if (!session.acknowledge(v.parse(acknowledgement, answer))) throw new Error('Nothing waits for an answer.');
  },
};

function callIn(text: string): v.InferOutput<typeof call> | undefined {
  try {
    return v.parse(call, JSON.parse(text));
  } catch {
    return undefined;
  }
}

/** Runs a client's call and gives the frame that answers it; none for a text that is no call. */
export function answerCall(center: Center, connection: HubConnection, text: string): object | undefined {
  const called = callIn(text);
  if (!called) return undefined;
  const { H, M, A } = called;
  const I = String(called.I);
  // `QueueHub` and `RegisterClient` are found as `queuehub.registerclient`, however the client
  // writes them.
  const method = methods[`${H}.${M}`.toLowerCase()];
  if (!method) return { I, E: `'${M}' method could not be resolved.` };
  try {
    // Methods must be synchronous: the rejection of a promise would escape this `catch`. An
    // undefined result drops out of the JSON, which leaves `I` alone.
    return { I, R: method(center, connection, ...A) };
  } catch (error) {
    return { I, E: (error as Error).message };
  }
}
