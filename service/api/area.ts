/*
 * Joins the API's routes, its event socket and its cross-origin rules into one area of the
 * service.
 */
import { eventsPath } from '#shared/service-api/events';
import type { ServiceArea } from '../area';
import { correlationHeaders } from '../http/cross-origin';
import { applicationOrigin, clientsHost } from '../http/origins';
import { createEventsEndpoint } from './events';
import { addApiRoutes } from './routes';

/**
 * The socket needs no accounts from the state, since the provider finds the account by token. A
 * page on another origin can read headers such as `ETag` only because they are exposed here.
 */
export const apiArea: ServiceArea = ({ state, provider, port }) => ({
  addRoutes: (app) => addApiRoutes(app, state, provider),
  sockets: [{ path: eventsPath, upgrade: createEventsEndpoint(state.outages, provider) }],
  crossOrigin: [
    {
      below: '/',
      origin: [applicationOrigin, `http://${clientsHost}:${port}`],
      methods: ['GET', 'POST', 'PUT'],
      allowedHeaders: [
        'Authorization',
        'Content-Type',
        'Pragma',
        'If-None-Match',
        'x-client-trace-id',
        ...correlationHeaders,
      ],
      exposedHeaders: ['ETag', 'X-Correlation-Id', 'WWW-Authenticate'],
    },
  ],
});
