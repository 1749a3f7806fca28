/*
 * Opens an HTTPS server on the IPv4 loopback address with a freshly made certificate, and holds
 * its requests until the handlers are known.
 */
import { once } from 'node:events';
import { createServer } from 'node:https';
import type { AddressInfo } from 'node:net';
import { localMeetingHost } from '#shared/service-api/local-service';
import { createCertificate } from './certificate';
import type { Handlers } from './loopback';

/** A further port, with TLS. Requests that come before `serve` wait for it. */
export async function listenSecurely() {
  let serve!: (handlers: Handlers) => void;
  const handlers = new Promise<Handlers>((resolve) => {
    serve = resolve;
  });
  // The key and certificate stay with the server; only the digest of the public key is handed on.
  const { keyDigest, ...credentials } = createCertificate(localMeetingHost);
  const server = createServer(credentials, async (request, response) => (await handlers).request(request, response));
  // Port 0 lets the system pick a free one, which is known only once the server listens.
  await once(server.listen(0, '127.0.0.1'), 'listening');
  return { port: (server.address() as AddressInfo).port, keyDigest, serve };
}
