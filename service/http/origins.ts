import type { IncomingMessage } from 'node:http';
import { localServiceHost } from '#shared/service-api/local-service';

export const applicationOrigin = 'https://app.kessa.invalid';

/** Of the SDK clients, which call the API from their frames. */
export const clientsHost = 'clients.orvane.localhost';

/** False when a foreign name was pointed at loopback, to make the service look like a web page's own origin. */
export function isAddressedToUs({ headers, socket }: IncomingMessage): boolean {
  return [localServiceHost, 'localhost', '127.0.0.1', '[::1]'].some(
    (name) => headers.host === `${name}:${socket.localPort}`,
  );
}

/** Programs name no origin; browsers do with every POST and every WebSocket. */
export function comesFrom({ headers }: IncomingMessage, origin: string): boolean {
  return headers.origin === undefined || headers.origin === origin;
}
