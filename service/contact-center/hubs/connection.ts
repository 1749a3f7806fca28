import { randomBytes, randomUUID } from 'node:crypto';
import type { WebSocket } from 'ws';
import type { HubMessage } from '#shared/contact-center/hubs';
import { nonsense, type Outages } from '../../outages';
import type { Session } from '../center/session';

export const keepAliveSeconds = 10;

/** One client of the hubs, from its negotiation on. It outlives a cut socket for a while, and keeps what is missed. */
export class HubConnection {
  readonly id = randomUUID();
  session?: Session;
  socket?: WebSocket;
  private cursor = 0;
  private recent: { cursor: number; at: number; message: HubMessage }[] = [];
  private timer?: NodeJS.Timeout;

  constructor(
    readonly disconnectSeconds: number,
    private readonly outages: Outages,
    private readonly onEnd: () => void,
    readonly token = randomBytes(24).toString('base64url'),
  ) {
    this.awaitSocket();
  }

  /** With the cursor of the last frame that the client has seen, it is a reconnection. */
  attach(socket: WebSocket, seen?: number): void {
    this.socket?.terminate();
    this.socket = socket;
    clearTimeout(this.timer);
    this.timer = setInterval(() => this.write({}), keepAliveSeconds * 1000).unref();
    socket.on('close', () => this.socket === socket && this.awaitSocket());

    const C = String(this.cursor);
    if (seen === undefined) this.write({ C, S: 1, M: [] });
    else this.write({ C, M: this.recent.filter(({ cursor }) => cursor > seen).map(({ message }) => message) });
  }

  send(message: HubMessage): void {
    // A client may notice a cut only by the keep-alives that it misses.
    const oldest = Date.now() - (this.disconnectSeconds + 2 * keepAliveSeconds) * 1000;
    this.recent = this.recent.filter(({ at }) => at >= oldest);
    this.recent.push({ cursor: ++this.cursor, at: Date.now(), message });
    this.write({ C: String(this.cursor), M: [message] });
  }

  write(frame: object): void {
    const { socket } = this;
    if (!socket) return;
    const text = JSON.stringify(frame);
    void this.outages.endure('hubs').then((kind) => socket.send(kind === 'nonsense' ? nonsense : text));
  }

  end(): void {
    const { socket, session } = this;
    this.socket = undefined;
    socket?.close();
    clearTimeout(this.timer);
    if (session?.client === this) session.changeClient(undefined);
    this.onEnd();
  }

  private awaitSocket(): void {
    this.socket = undefined;
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.end(), this.disconnectSeconds * 1000).unref();
  }
}
