/*
 * Answers health checks with fixed bodies and accepts the call center's socket. The bodies are
 * prepared when the routes are added, and at each request the outage hook of the row's area comes
 * before the answer.
 */
import type { FastifyInstance } from 'fastify';
import { WebSocketServer } from 'ws';
import { refuseSocket, type SocketRoute } from '../http/sockets';
import type { Area, Outages } from '../outages';
import { issuerPath } from '../provider/client';
import type { State } from '../state';

const ok = { type: 'text/plain', body: 'OK' };
const healthy = { type: 'text/plain', body: 'Healthy' };
const success = { type: 'text/xml', body: '<string xmlns="http://tempuri.org/">Success</string>' };
const json = (value: object) => ({ type: 'application/json', body: JSON.stringify(value) });

/** What the diagnostic tool asks. Each endpoint fails with the area for which it speaks. */
export function addHealthRoutes(app: FastifyInstance, { origin, outages }: State): void {
  const endpoints: [path: string, area: Area, answer: typeof ok][] = [
    ['/auth/.well-known/openid-configuration', 'provider', json({ issuer: origin + issuerPath })],
    ['/auth/health', 'provider', ok],
    ['/Localization/ping.json', 'localization', json({ status: 'up' })],
    ['/notifications/health', 'events', healthy],
    ['/legacy/common/health', 'api', success],
    ['/common/health', 'api', success],
    ['/WebServices/meeting/health', 'api', success],
    ['/favorites/health', 'api', ok],
    ['/contact-center/health', 'api', ok],
    ['/contacts-storage/health', 'api', ok],
    ['/call-control/health', 'api', healthy],
    ['/user-profile/health', 'api', healthy],
  ];
  for (const [path, area, { type, body }] of endpoints) {
    // The hook sits on the route rather than on the context, since neighbouring paths speak for
    // different areas.
    app.get(path, { onRequest: outages.hookFor(area) }, (_request, reply) => reply.type(type).send(body));
  }
}

/** The call center's socket opens, and says nothing. */
export function callCenterSocket(outages: Outages): SocketRoute {
  // With `noServer` it opens no port and handles only the upgrades passed to it. A message above
  // 4096 bytes is an error that ends the connection.
  const server = new WebSocketServer({ noServer: true, maxPayload: 4096 });
  return {
    path: '/api/cc',
    upgrade(request, connection, head) {
      // The routes' outage hooks don't cover this upgrade, so the outage is looked up here. Only
      // these two kinds refuse the socket; under others it still opens.
      if (['down', '500'].includes(outages.kindOf('api'))) return refuseSocket(connection, '503 Service Unavailable');
      // Without a listener, an "error" event on the socket would be thrown as an uncaught
      // exception.
      server.handleUpgrade(request, connection, head, (socket) => socket.on('error', () => socket.terminate()));
    },
  };
}
