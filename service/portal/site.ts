/*
 * Defines the portal's site, whose routes are the page itself, a redirect to the same page under
 * another host, and an answer that never ends.
 */
import type { Site } from '../http/sites';
import type { Outages } from '../outages';
import { pageHeaders } from '../pages/page';
import { portalPage } from './portal-page';

/** Shows the same page, as a site that the application must not trust. */
const strangerHost = 'stranger.localhost';

export const portalSite = (port: number, outages: Outages): Site => ({
  hosts: ['portal.orvane.localhost', strangerHost],
  addRoutes(app) {
    const headers = { ...pageHeaders, 'Cache-Control': 'no-store' };
    // The outage hook covers this route alone; the two below ignore portal outages.
    app.get('/', { onRequest: outages.hookFor('portal') }, (_request, reply) =>
      reply.headers(headers).send(portalPage()),
    );
    app.get('/stranger', (_request, reply) => reply.redirect(`http://${strangerHost}:${port}/`));
    app.get('/endless', (_request, reply) => {
      // Fastify then leaves the response alone, and as it is never ended, the browser keeps
      // loading.
      reply.hijack();
      reply.raw
        .writeHead(200, { 'Content-Type': pageHeaders['Content-Type'] })
        .write('<!doctype html><title>…</title>');
    });
  },
});
