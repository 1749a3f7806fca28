/*
 * Mounts actions, queries and storage under their own prefixes. Each is registered as its own
 * plugin, so its outage hook covers that service's routes, `/health` included, and leaves the
 * other two working. The error handler above them gives a `Problem` the body that clients read
 * their reasons from.
 */
import type { FastifyInstance } from 'fastify';
import type { ValidationProblem } from '#shared/contact-center/email';
import type { State } from '../../state';
import { addActionRoutes } from './actions';
import { addQueryRoutes } from './queries';
import { emailPaths, Problem } from './requests';
import { addStorageRoutes } from './storage';

const services = [
  ['email-actions', emailPaths.actions, addActionRoutes],
  ['email-queries', emailPaths.queries, addQueryRoutes],
  ['email-storage', emailPaths.storage, addStorageRoutes],
] as const;

/** The three e-mail services, which clients reach without the proxy. */
export function addEmailRoutes(app: FastifyInstance, state: State): void {
  app.setErrorHandler((error, _request, reply) => {
    // Throwing again passes any other error on to the handler of the enclosing scope.
    if (!(error instanceof Problem)) throw error;
    const problem: ValidationProblem = { extensions: { errors: error.errors } };
    return reply.code(error.statusCode).send({ title: error.message, ...problem });
  });

  for (const [outage, prefix, addRoutes] of services) {
    app.register(
      async (service) => {
        // Added before the routes, so that it applies to them all.
        service.addHook('onRequest', state.outages.hookFor(outage));
        service.get('/health', async () => 'Healthy');
        await addRoutes(service, state);
      },
      { prefix },
    );
  }
}
