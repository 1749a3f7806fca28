/*
 * Serves the event socket. A connection passes the checks on origin and outage, is upgraded, and
 * must then send a greeting with its token; only after that does it listen to an account. From
 * then on, account events and signs of life leave through the same function, until the socket
 * closes and everything registered for it is removed.
 */
import { type RawData, type WebSocket, WebSocketServer } from 'ws';
import {
  type EventsGreeting,
  type ServiceEvent,
  signOfLifeIntervalMs,
  unauthorizedCloseCode,
} from '#shared/service-api/events';
import { scopes } from '#shared/service-api/scopes';
import type { Handlers } from '../http/loopback';
import { applicationOrigin, comesFrom } from '../http/origins';
import { refuseSocket } from '../http/sockets';
import { nonsense, type Outages } from '../outages';
import type { LazyProvider } from '../provider/provider';

const greetingTimeoutMs = 20_000;

/**
 * Anything unusable gives undefined. The text `null` parses, but taking fields from it throws, so
 * it ends in the catch as well.
 */
function tokenIn(greeting: RawData): string | undefined {
  try {
    const { type, accessToken }: EventsGreeting = JSON.parse(String(greeting));
    return type === 'authenticate' && typeof accessToken === 'string' ? accessToken : undefined;
  } catch {
    return undefined;
  }
}

/** The handler of WebSocket requests: after its greeting, each socket gets the events of its token's account. */
export function createEventsEndpoint(outages: Outages, provider: LazyProvider): Handlers['upgrade'] {
  const server = new WebSocketServer({ noServer: true, maxPayload: 4096 });
  outages.endSockets('events', server);

  async function subscribe(socket: WebSocket, token: string | undefined): Promise<void> {
    // Serves a missing token, a missing scope, and a token revoked later.
    const refuse = () => socket.close(unauthorizedCloseCode, `This needs a token with the scope ${scopes.events}.`);
    const access = token ? await (await provider()).accessOf(token) : undefined;
    if (!access?.scopes.has(scopes.events)) return refuse();
    // The client may have left during the awaits. Its `close` event would then be over, and the
    // listener and interval added below would stay for good.
    if (socket.readyState !== socket.OPEN) return;

    const send = async (event: ServiceEvent) => {
      // Serialized before the wait, because the event holds live records that may change
      // meanwhile.
      const text = JSON.stringify(event);
      socket.send((await outages.endure('events')) === 'nonsense' ? nonsense : text);
    };
    access.account.listeners.add(send);
    const stopWatching = access.onRevoked(refuse);
    const signs = setInterval(() => send({ type: 'alive' }), signOfLifeIntervalMs);
    socket.on('close', () => {
      clearInterval(signs);
      access.account.listeners.delete(send);
      stopWatching();
    });
    // Sent once the listener is in place, so a client that has seen `ready` misses no later
    // change.
    await send({ type: 'ready' });
    await send({ type: 'alive' });
  }

  function accept(socket: WebSocket): void {
    // Subscribing without a token closes a silent socket with the same code as a refused one.
    const impatience = setTimeout(() => subscribe(socket, undefined), greetingTimeoutMs);
    // An `error` event without a listener would be thrown and could end the process.
    socket.on('error', () => socket.terminate());
    // Only the first message counts; later ones are ignored.
    socket.once('message', (greeting) => {
      clearTimeout(impatience);
      void subscribe(socket, tokenIn(greeting));
    });
  }

  return (request, connection, head) => {
    const outage = outages.kindOf('events');
    // The origin is checked first, so a foreign page gets 403 even during an outage. Outages other
    // than these two let the socket open.
    if (!comesFrom(request, applicationOrigin)) refuseSocket(connection, '403 Forbidden');
    else if (outage === 'down') connection.destroy();
    else if (outage === '500') refuseSocket(connection, '500 Internal Server Error');
    else server.handleUpgrade(request, connection, head, accept);
  };
}
