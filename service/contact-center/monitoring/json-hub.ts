/*
 * Runs hubs over WebSockets: clients call methods and open streams, and the hub pushes events and
 * items. An upgrade is checked for origin, outage and session before a HubSocket is made for it.
 * That object does the handshake and passes each call to the HubClient made by the greet function.
 * Nothing is pushed on a timer but pings: every change of the center refreshes the open
 * connections, which polls their streams again. Connections whose session is gone are closed on
 * the same occasion.
 */
import { type WebSocket, WebSocketServer } from 'ws';
import { bearerOf } from '../../http/bearer';
import { applicationOrigin, comesFrom } from '../../http/origins';
import { Refusal } from '../../http/refusal';
import { refuseSocket, type SocketRoute } from '../../http/sockets';
import { type Area, nonsense } from '../../outages';
import type { State } from '../../state';
import type { Session } from '../center/session';

/**
 * Ends every message, in both directions, so that one frame can hold several.
 */
const separator = '\x1e';
const keepAliveMs = 10_000;

/**
 * The numbers go over the wire and count up from 1, so the order of the members matters:
 * Completion is 3 and Close is 7.
 */
enum MessageType {
  Invocation = 1,
  StreamItem,
  Completion,
  StreamInvocation,
  CancelInvocation,
  Ping,
  Close,
}

interface Message {
  type: MessageType;
  invocationId?: string;
  target: string;
  arguments: unknown[];
}

/** Gives a stream's next item, or nothing while there is nothing new. */
export type Poll = () => unknown;

/** What one connection is to its hub. A method or a stream fails by throwing. */
export interface HubClient {
  invoke?(method: string, args: unknown[]): void;
  stream?(name: string, args: unknown[]): Poll;
  /** The center has changed. */
  refresh?(): void;
}

type Greet = (session: Session, tell: (event: string, argument: unknown) => void) => HubClient;

/** One socket that speaks the JSON hub protocol. */
class HubSocket {
  /**
   * The open streams by invocation id. Each stays until it is cancelled, fails or is replaced by
   * another with the same id.
   */
  private readonly streams = new Map<string | undefined, Poll>();
  private readonly client: HubClient;
  private hasShakenHands = false;

  constructor(
    readonly socket: WebSocket,
    readonly session: Session,
    greet: Greet,
  ) {
    // An event goes out as an invocation without an id, so no completion is expected for it.
    this.client = greet(session, (target, value) => this.send(MessageType.Invocation, { target, arguments: [value] }));
    // No ping may go out before the handshake is answered. The timer is unreferenced so that it
    // alone doesn't keep the process running.
    const keepAlive = setInterval(() => this.hasShakenHands && this.send(MessageType.Ping), keepAliveMs).unref();
    socket.on('close', () => clearInterval(keepAlive));
    socket.on('message', (data) => {
      try {
        // A text that ends with the separator splits into its messages and one empty piece, which
        // the slice drops. A message must therefore be complete, separator included, within its
        // frame.
        for (const text of String(data).split(separator).slice(0, -1)) this.receive(JSON.parse(text));
      } catch {
        this.close('That is no message of the JSON hub protocol.');
      }
    });
  }

  refresh(): void {
    this.client.refresh?.();
    // A poll that fails deletes its stream during this loop, which a Map's iterator allows.
    for (const id of this.streams.keys()) this.poll(id);
  }

  close(error: string): void {
    this.send(MessageType.Close, { error });
    this.socket.close();
  }

  private receive(message: Message & { protocol?: string }): void {
    const { type, invocationId, target, arguments: args } = message;
    // The first message must be the handshake, which is known by its protocol and not by a type.
    // The empty object accepts it. The error thrown otherwise reaches the message listener, which
    // closes the connection.
    if (!this.hasShakenHands) {
      if (message.protocol !== 'json') throw new Error('No handshake.');
      this.hasShakenHands = true;
      this.socket.send(`{}${separator}`);
    } else if (type === MessageType.Invocation) {
      this.attempt(invocationId, () => {
        if (!this.client.invoke) throw new Error('This hub has no methods.');
        this.client.invoke(target, args);
        // Sent only once the method has returned. A caller that gave no id gets no completion.
        if (invocationId) this.send(MessageType.Completion, { invocationId });
      });
    } else if (type === MessageType.StreamInvocation) {
      this.attempt(invocationId, () => {
        if (!this.client.stream) throw new Error('This hub has no streams.');
        // The stream has to be in the map before the poll, which looks it up there. Polling at
        // once gives the client its first item without waiting for a change.
        this.streams.set(invocationId, this.client.stream(target, args));
        this.poll(invocationId);
      });
    } else if (type === MessageType.CancelInvocation) {
      this.streams.delete(invocationId);
    }
  }

  private poll(invocationId: string | undefined): void {
    this.attempt(invocationId, () => {
      const item = this.streams.get(invocationId)?.();
      // Only undefined means that there is nothing new; null, 0 and an empty list are sent.
      if (item !== undefined) this.send(MessageType.StreamItem, { invocationId, item });
    });
  }

  /**
   * Keeps a failure within its own call or stream: the client gets a completion with the error,
   * the stream is dropped and the connection stays open. Without an id the failure passes
   * silently.
   */
  private attempt(invocationId: string | undefined, work: () => void): void {
    try {
      work();
    } catch (error) {
      this.streams.delete(invocationId);
      if (invocationId) this.send(MessageType.Completion, { invocationId, error: (error as Error).message });
    }
  }

  private send(type: MessageType, fields?: object): void {
    this.socket.send(JSON.stringify({ type, ...fields }) + separator);
  }
}

/** A hub for supervisors, reached without negotiation. A connection ends with its session. */
export function jsonHub(state: State, path: string, area: Area, greet: Greet): SocketRoute {
  const { center, monitoring } = state.contactCenter;
  // The server opens no port of its own and takes over sockets from the upgrade below. A larger
  // message than 262144 bytes ends its connection.
  const server = new WebSocketServer({ noServer: true, maxPayload: 256 * 1024 });
  const connections = new Set<HubSocket>();

  center.on('change', () => {
    for (const connection of connections) {
      if (center.sessions.includes(connection.session)) connection.refresh();
      else connection.close('The session has ended.');
    }
  });
  // Makes an outage felt on connections that are already open. Terminating cuts them off without a
  // closing handshake.
  state.outages.on(area, () => {
    const kind = state.outages.kindOf(area);
    for (const { socket } of connections) {
      if (kind === 'nonsense') socket.send(nonsense);
      if (kind === 'down' || kind === '500') socket.terminate();
    }
  });

  function accept(socket: WebSocket, session: Session): void {
    // An error event without a listener would be thrown and could end the process.
    socket.on('error', () => socket.terminate());
    // During this outage no hub is set up: the handshake gets nonsense for an answer, and the
    // socket isn't among the connections.
    if (state.outages.kindOf(area) === 'nonsense') {
      socket.once('message', () => socket.send(nonsense));
      return;
    }
    const connection = new HubSocket(socket, session, greet);
    connections.add(connection);
    socket.on('close', () => connections.delete(connection));
  }

  return {
    path,
    async upgrade(request, stream, head) {
      // The outage comes first and may take its time, so the session is looked up only afterwards,
      // as it stands when the socket is taken over.
      const outage = await state.outages.endure(area);
      try {
        if (!comesFrom(request, applicationOrigin)) throw new Refusal(403, 'That page may not connect.');
        // Destroys the stream without any HTTP answer, unlike the refusals, which end in a status
        // line.
        if (outage === 'down') return void stream.destroy();
        if (outage === '500') throw new Refusal(500, 'The hub has failed, as its controls asked.');
        // A browser can't give a WebSocket a header.
        const query = new URLSearchParams(request.url?.split('?')[1]);
        const session = monitoring.supervisors.authorize(
          query.get('access_token') ?? bearerOf(request.headers.authorization),
        );
        server.handleUpgrade(request, stream, head, (socket) => accept(socket, session));
      } catch (error) {
        refuseSocket(stream, `${(error as Refusal).statusCode} Refused`);
      }
    },
  };
}
