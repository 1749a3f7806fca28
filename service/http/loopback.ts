import { once } from 'node:events';
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Duplex } from 'node:stream';

export interface Handlers {
  request(request: IncomingMessage, response: ServerResponse): void;
  upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): void;
}

export interface Loopback {
  port: number;
  /** Requests that come earlier wait for this. */
  serve(handlers: Handlers): void;
  close(): void;
}

/** Takes one free port on both loopback addresses: a browser tries ::1 first, where a stranger must not answer. */
export async function listenOnLoopback(): Promise<Loopback> {
  let serve!: Loopback['serve'];
  const handlers = new Promise<Handlers>((resolve) => {
    serve = resolve;
  });

  async function listen(host: string, port: number): Promise<Server> {
    const server = createServer(async (request, response) => (await handlers).request(request, response));
    server.on('upgrade', async (request, socket, head) => {
      socket.on('error', () => socket.destroy());
      (await handlers).upgrade(request, socket, head);
    });
    await once(server.listen(port, host), 'listening');
    return server;
  }

  const first = await listen('127.0.0.1', 0);
  const { port } = first.address() as AddressInfo;
  const servers = [first];
  const close = () => {
    for (const server of servers) server.close().closeAllConnections();
  };

  try {
    servers.push(await listen('::1', port));
  } catch (error) {
    // Any other failure means a machine without IPv6.
    if ((error as NodeJS.ErrnoException).code === 'EADDRINUSE') {
      close();
      return listenOnLoopback();
    }
  }
  return { port, serve, close };
}
