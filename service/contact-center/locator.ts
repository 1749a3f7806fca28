/*
 * Answers the question where an agent's contact center is. The user is authorized by the token
 * with the voice scope, then looked up as an agent by contact id. The address given back is the
 * host and port that the request itself came to, so it holds under whatever name the client uses.
 */
import type { FastifyInstance } from 'fastify';
import type { AgentLocation } from '#shared/contact-center/locator';
import { scopes } from '#shared/service-api/scopes';
import { authorize } from '../api/authorize';
import type { LazyProvider } from '../provider/provider';
import type { State } from '../state';
import { podId } from './center/settings';

export const locatorPath = '/contact-center/locator';

/** Tells a user where the contact center is in which they are an agent. */
export function addLocatorRoute(app: FastifyInstance, state: State, provider: LazyProvider): void {
  app.get(locatorPath, { onRequest: state.outages.hookFor('locator') }, async (request, reply) => {
    const { contact } = await authorize(provider, request, reply, scopes.voice);
    const agent = state.contactCenter.center.agentOf(contact.id);
    // A user who is no agent is no error: the answer is 204, without a body.
    if (!agent) return reply.code(204).send();
    return {
      clientProxyUrl: `http://${request.hostname}`,
      clientProxyPort: Number(request.port),
      podId,
      phoneNumber: agent.extension,
    } satisfies AgentLocation;
  });
}
