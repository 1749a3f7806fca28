/*
 * Speaks the server's side of classic SignalR over WebSockets. A client negotiates for a token,
 * connects a socket with it and then calls `start`; later sockets may reconnect with the same
 * token. Connections live in a map by token, shared by the HTTP routes and the socket routes, and
 * leave it when they end. Messages from a socket go to `answerCall`, while changes of the center
 * send the queue status to the sessions.
 */
import type { FastifyInstance } from 'fastify';
import { type WebSocket, WebSocketServer } from 'ws';
import { hubNames, hubPath } from '#shared/contact-center/hubs';
import { comesFrom } from '../../http/origins';
import { Refusal } from '../../http/refusal';
import { refuseSocket, type SocketRoute } from '../../http/sockets';
import type { State } from '../../state';
import { HubConnection, keepAliveSeconds } from './connection';
import { answerCall } from './methods';
import { sendQueueStatus } from './queue-status';

/** Of a session's `signalRUrl`. */
export const hubsPath = '/hubs';
const base = hubsPath + hubPath;

const protocolErrorCloseCode = 1002;

type Query = { Querystring: { connectionToken?: string; connectionData?: string } };

/**
 * Case does not matter. Text that is no JSON, or no array of objects with names, throws and counts
 * as false; an empty array passes, since `every` holds for it.
 */
function namesOnlyKnownHubs(connectionData = ''): boolean {
  try {
    const asked: { name: string }[] = JSON.parse(connectionData);
    return asked.every(({ name }) => hubNames.some((known) => known.toLowerCase() === name.toLowerCase()));
  } catch {
    return false;
  }
}

/** The agent, queue and chat hubs in the classic protocol. Anybody may connect; only a session's id brings events. */
export function createHubs({ contactCenter, outages, ended }: State, pageOrigins: string[]) {
  const { center, hubConnections: connections } = contactCenter;
  // `noServer` leaves the upgrade to the socket routes below, which can refuse before a WebSocket
  // exists. A message may have 64 KiB at most.
  const server = new WebSocketServer({ noServer: true, maxPayload: 64 * 1024 });

  center.on('change', () => sendQueueStatus(center));
  ended.addEventListener('abort', () => {
    // Each `end` deletes its entry from this map during the loop, which a Map's iterator allows.
    for (const connection of connections.values()) connection.end();
  });
  outages.endSockets('hubs', server);

  // Without a token the connection makes up its own. `forget` may name `connection` before it is
  // assigned, as it runs only when the connection ends.
  function open(token?: string): HubConnection {
    const forget = () => connections.delete(connection.token);
    const connection: HubConnection = new HubConnection(center.settings.disconnectSeconds, outages, forget, token);
    connections.set(connection.token, connection);
    return connection;
  }

  function addRoutes(app: FastifyInstance): void {
    app.addHook('onRequest', outages.hookFor('hubs'));
    // `abort` comes without a body, under whatever type.
    app.addContentTypeParser('*', (_request, _body, done) => done(null));

    app.get<Query>(`${base}/negotiate`, ({ query }) => {
      if (!namesOnlyKnownHubs(query.connectionData)) throw new Refusal(400, `The hubs are: ${hubNames.join(', ')}.`);
      // The connection already waits for its socket here: if none comes within
      // `disconnectSeconds`, it ends and its token is forgotten.
      const connection = open();
      return {
        Url: base,
        ConnectionToken: connection.token,
        ConnectionId: connection.id,
        KeepAliveTimeout: 2 * keepAliveSeconds,
        DisconnectTimeout: connection.disconnectSeconds,
        ConnectionTimeout: 110,
        TryWebSockets: true,
        ProtocolVersion: '2.0',
        TransportConnectTimeout: 5,
        LongPollDelay: 0,
      };
    });
    app.get<Query>(`${base}/start`, ({ query }) => {
      // A token is not enough: the socket must be attached at this moment.
      if (!connections.get(query.connectionToken ?? '')?.socket) throw new Refusal(400, 'Negotiate and connect first.');
      return { Response: 'started' };
    });
    app.post<Query>(`${base}/abort`, ({ query }, reply) => {
      // An unknown token is no error, so aborting twice does no harm.
      connections.get(query.connectionToken ?? '')?.end();
      return reply.send();
    });
    for (const path of [base, hubsPath]) app.get(`${path}/ping`, () => ({ Response: 'pong' }));
  }

  function accept(socket: WebSocket, connection: HubConnection, seen: number | undefined): void {
    // An `error` event without a listener would bring the process down. Terminating leads to
    // `close`, from which the connection starts to wait for a new socket.
    socket.on('error', () => socket.terminate());
    socket.on('message', (text) => {
      const answer = answerCall(center, connection, String(text));
      // A text that is no call breaks the protocol, and costs the client its socket.
      if (answer) connection.write(answer);
      else socket.close(protocolErrorCloseCode);
    });
    connection.attach(socket, seen);
  }

  const socketRoute = (name: 'connect' | 'reconnect'): SocketRoute => ({
    path: `${base}/${name}`,
    upgrade(request, stream, head) {
      const query = new URLSearchParams(request.url?.split('?')[1]);
      const token = query.get('connectionToken') ?? '';
      // With `messageId=7`, what is kept after cursor 7 is sent again. A missing id becomes 0,
      // which brings everything that is still kept; `undefined` marks a first connection.
      const seen = name === 'reconnect' ? Number(query.get('messageId')) : undefined;
      const outage = outages.kindOf('hubs');
      // The order matters: a foreign origin gets its 403 even during an outage, and an outage
      // hides whether the token is known. Just `connect` insists on a known token.
      if (!pageOrigins.some((origin) => comesFrom(request, origin))) refuseSocket(stream, '403 Forbidden');
      else if (outage === 'down') stream.destroy();
      else if (outage === '500') refuseSocket(stream, '500 Internal Server Error');
      else if (!token || (name === 'connect' && !connections.has(token))) refuseSocket(stream, '400 Bad Request');
      // A hub that was restarted takes a former client up again, but knows nothing of its session.
      else
        server.handleUpgrade(request, stream, head, (socket) =>
          accept(socket, connections.get(token) ?? open(token), seen),
        );
    },
  });

  return { addRoutes, sockets: [socketRoute('connect'), socketRoute('reconnect')] };
}
