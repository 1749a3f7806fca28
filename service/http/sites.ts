import Fastify, { type FastifyInstance } from 'fastify';
import { addAssetRoutes } from '../pages/page';
import { addCrossOriginRules, type CrossOriginRule } from './cross-origin';
import type { Handlers } from './loopback';

/** Pages that the application embeds, under host names of their own. */
export interface Site {
  hosts: string[];
  /** Reached by https, without a port in the address. */
  secure?: boolean;
  /** Without any, no other origin can read the site. */
  crossOrigin?: CrossOriginRule[];
  addRoutes(app: FastifyInstance): void;
}

/** Gives each site a server of its own: under its names there must be no controls, which would trust its origin. */
export async function withSites(port: number, sites: Site[], rest: Handlers['request']): Promise<Handlers['request']> {
  const servers = new Map<string | undefined, Handlers['request']>();
  for (const { hosts, secure, crossOrigin, addRoutes } of sites) {
    const app = Fastify();
    if (crossOrigin) await addCrossOriginRules(app, crossOrigin);
    addAssetRoutes(app);
    addRoutes(app);
    await app.ready();
    for (const host of hosts) servers.set(secure ? host : `${host}:${port}`, app.routing);
  }
  return (request, response) => (servers.get(request.headers.host) ?? rest)(request, response);
}
