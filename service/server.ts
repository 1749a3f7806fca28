/*
 * Builds the handlers for requests and socket upgrades, and builds them again on each reset. The
 * returned pair looks up the current inner handlers at every call, so its holder can keep it while
 * state, routes and sockets are replaced beneath it. Aborting a state's signal starts the next
 * round. The provider is loaded on first use and outlives the rounds.
 */
import { randomUUID } from 'node:crypto';
import Fastify, { type FastifyError } from 'fastify';
import { localServiceHost } from '#shared/service-api/local-service';
import type { ServiceFailure } from '#shared/service-api/records';
import type { ServiceArea } from './area';
import { serviceAreas } from './areas';
import { addControlRoutes } from './controls/routes';
import { addCrossOriginRules } from './http/cross-origin';
import type { Handlers } from './http/loopback';
import { isAddressedToUs } from './http/origins';
import { Refusal } from './http/refusal';
import { withSites } from './http/sites';
import { routeSockets } from './http/sockets';
import { addAssetRoutes } from './pages/page';
import type { LazyProvider } from './provider/provider';
import { createState, type State } from './state';

/** A reset makes everything anew but the provider, so that nobody is signed out by it. */
export async function createHandlers(port: number, userDataFolder: string): Promise<Handlers> {
  const origin = `http://${localServiceHost}:${port}`;
  let state: State;
  let current: Promise<Handlers>;
  let loading: ReturnType<LazyProvider> | undefined;
  const provider: LazyProvider = () => {
    // Keeping the promise rather than its result lets requests that arrive during the load share
    // it. The inner function reads `state` when called, so the provider sees the accounts of the
    // latest round.
    loading ??= import('./provider/provider').then(({ createProvider }) =>
      createProvider(origin, () => state.accounts),
    );
    return loading;
  };

  function begin(): Promise<Handlers> {
    state = createState(origin, userDataFolder);
    // Abort listeners run synchronously, so `current` is already the new promise when a reset
    // returns, and later requests wait for the new round.
    state.ended.addEventListener('abort', begin);
    current = serve({ state, provider, port, userDataFolder });
    return current;
  }

  await begin();
  return {
    request: async (...request) => (await current).request(...request),
    upgrade: async (...request) => (await current).upgrade(...request),
  };
}

async function serve(service: Parameters<ServiceArea>[0]): Promise<Handlers> {
  const { state, port } = service;
  const areas = serviceAreas.map((area) => area(service));
  const app = Fastify({ genReqId: () => randomUUID() });

  app.addHook('onRequest', async (request, reply) => {
    // Set before the address check, so that a refusal carries these headers too.
    reply.headers({ 'X-Correlation-Id': request.id, 'Cache-Control': 'no-store', 'X-Content-Type-Options': 'nosniff' });
    if (!isAddressedToUs(request.raw)) throw new Refusal(421, `This service answers only as ${state.origin}.`);
  });

  app.setErrorHandler((error: FastifyError, request, reply) => {
    // An error without a status code is unexpected: it is logged under the id that the client got
    // as X-Correlation-Id, and answered with 500.
    if (!error.statusCode) console.error(`Request ${request.id} failed:`, error);
    return reply.code(error.statusCode ?? 500).send({ message: error.message } satisfies ServiceFailure);
  });

  // Clients name JSON as the type also when they send nothing.
  const parseJson = app.getDefaultJsonParser('error', 'error');
  app.addContentTypeParser<string>('application/json', { parseAs: 'string' }, (request, text, done) =>
    text === '' ? done(null, undefined) : parseJson(request, text, done),
  );

  addAssetRoutes(app);
  addControlRoutes(app, state);
  // The cross-origin rules are added in a context that holds the areas' routes, not the asset and
  // control routes. Each area gets a further context, which keeps its hooks and body parsers from
  // reaching the others.
  app.register(async (hosted) => {
    const rules = areas.flatMap(({ crossOrigin = [] }) => crossOrigin);
    await addCrossOriginRules(hosted, rules);
    for (const { addRoutes } of areas) hosted.register(async (own) => addRoutes?.(own));
  });

  // Nothing calls `listen` here, so the plugins must be loaded this way before `app.routing` can
  // take requests.
  await app.ready();
  const sites = areas.flatMap(({ sites = [] }) => sites);
  const sockets = areas.flatMap(({ sockets = [] }) => sockets);
  return { request: await withSites(port, sites, app.routing), upgrade: routeSockets(sockets, state.ended) };
}
