import { randomUUID } from 'node:crypto';
import cors from '@fastify/cors';
import Fastify, { type FastifyError } from 'fastify';
import { localServiceHost } from '#shared/service-api/local-service';
import type { ServiceFailure } from '#shared/service-api/records';
import { createEventsEndpoint } from './api/events';
import { addApiRoutes } from './api/routes';
import { connectionCheckSite } from './connection-check/site';
import { addControlRoutes } from './controls/routes';
import { addLocalizationRoutes } from './localization/routes';
import type { Handlers } from './loopback';
import { applicationOrigin, clientsHost, isAddressedToUs } from './origins';
import { addAssetRoutes } from './pages/page';
import { portalSite } from './portal/site';
import type { LazyProvider } from './provider/provider';
import { addProviderRoutes } from './provider/routes';
import { Refusal } from './refusal';
import { withSites } from './sites';
import { createState } from './state';

export async function createHandlers(port: number): Promise<Handlers> {
  const state = createState(`http://${localServiceHost}:${port}`);
  let loading: ReturnType<LazyProvider> | undefined;
  const provider: LazyProvider = () => {
    loading ??= import('./provider/provider').then(({ createProvider }) => createProvider(state));
    return loading;
  };

  const app = Fastify({ genReqId: () => randomUUID() });

  app.addHook('onRequest', async (request, reply) => {
    reply.headers({ 'X-Correlation-Id': request.id, 'Cache-Control': 'no-store', 'X-Content-Type-Options': 'nosniff' });
    if (!isAddressedToUs(request.raw)) throw new Refusal(421, `This service answers only as ${state.origin}.`);
  });

  app.setErrorHandler((error: FastifyError, request, reply) => {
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
  app.register(async (hosted) => {
    await hosted.register(cors, {
      origin: [applicationOrigin, `http://${clientsHost}:${port}`],
      methods: ['GET', 'POST', 'PUT'],
      allowedHeaders: ['Authorization', 'Content-Type', 'Pragma', 'If-None-Match', 'x-client-trace-id'],
      exposedHeaders: ['ETag', 'X-Correlation-Id', 'WWW-Authenticate'],
      maxAge: 600,
    });
    hosted.register(async (area) => addApiRoutes(area, state, provider));
    hosted.register(async (area) => addLocalizationRoutes(area, state));
    hosted.register(async (area) => addProviderRoutes(area, state, provider));
  });

  await app.ready();
  const request = await withSites(port, [connectionCheckSite(state), portalSite(port, state.outages)], app.routing);
  return { request, upgrade: createEventsEndpoint(state.outages, provider) };
}
