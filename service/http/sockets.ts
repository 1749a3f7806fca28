/*
 * Hands each WebSocket request to the route for its path, and keeps track of the open connections
 * so that one signal can cut them all. A request for a foreign host name gets 403 before any path
 * is compared; an unknown path gets 404.
 */
import type { Duplex } from 'node:stream';
import type { Handlers } from './loopback';
import { isAddressedToUs } from './origins';

/** Takes the WebSocket requests for one path, whatever their query. */
export interface SocketRoute {
  path: string;
  upgrade: Handlers['upgrade'];
}

export function refuseSocket(connection: Duplex, status: string): void {
  connection.end(`HTTP/1.1 ${status}\r\nConnection: close\r\n\r\n`);
}

/** The sockets are cut when `ended` says so. */
export function routeSockets(routes: SocketRoute[], ended: AbortSignal): Handlers['upgrade'] {
  const open = new Set<Duplex>();
  ended.addEventListener('abort', () => {
    for (const connection of open) connection.destroy();
  });

  return (request, connection, head) => {
    if (!isAddressedToUs(request)) return refuseSocket(connection, '403 Forbidden');
    const route = routes.find(({ path }) => path === request.url?.split('?')[0]);
    if (!route) return refuseSocket(connection, '404 Not Found');
    // Tracked before the route takes over, and dropped on close, so the set doesn't grow with
    // finished connections.
    open.add(connection.once('close', () => open.delete(connection)));
    route.upgrade(request, connection, head);
  };
}
