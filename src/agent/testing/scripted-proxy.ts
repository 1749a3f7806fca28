/*
 * Runs a small HTTP server that records each request and takes its answer from a callback. The
 * port is known only once the server listens, so the configuration and the gateway are made after
 * that.
 */
import { once } from 'node:events';
import { createServer, type IncomingHttpHeaders } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import { onTestFinished } from 'vitest';
import type { ProxyEnvelope } from '#shared/contact-center/proxy';
import { AppManager } from '../backend';

export type ScriptedAnswer = ProxyEnvelope & { status?: number };

/** A client proxy for answers that the local service never gives. The gateway points to it until the test ends. */
export async function startScriptedProxy(answer: (url: string) => ScriptedAnswer | undefined) {
  const requests: { method?: string; url: string; headers: IncomingHttpHeaders; body: string }[] = [];
  const server = createServer(async (request, response) => {
    const { method, url = '', headers } = request;
    requests.push({ method, url, headers, body: await text(request) });
    // `status` goes into the response head and stays out of the body. Without an answer, the
    // client gets 200 and `{}`.
    const { status = 200, ...envelope } = answer(url) ?? {};
    response.writeHead(status).end(JSON.stringify(envelope));
  });
  // Port 0 lets the system choose a free one, so that servers in parallel do not collide.
  await once(server.listen(0, '127.0.0.1'), 'listening');
  onTestFinished(() => void server.close().closeAllConnections());

  const config = { clientProxyUrl: 'http://127.0.0.1', clientProxyPort: (server.address() as AddressInfo).port };
  AppManager.reset();
  return { requests, config, gateway: AppManager.getInstance(config) };
}
