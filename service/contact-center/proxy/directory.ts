/*
 * Answers what a signed-in agent can look up: the phonebook, colleagues and queues are read from
 * the center at each request, while `ivrs` and `callerIds` are fixed data.
 */
import { directoryEndpoints, queueTypes } from '#shared/contact-center/directory';
import { callerIds, ivrs } from '../calls/first-data';
import { phonebookOf } from '../center/phonebook';
import { sessionRoutes } from './route';

export const directoryRoutes = sessionRoutes(directoryEndpoints, {
  phonebook: ({ center }) => phonebookOf(center.settings.phonebookEntries),

  ivrs: () => ivrs,
  callerIds: () => callerIds,

  // The agent who asks is left out by identity, and so are agents who are not logged on.
  agents: ({ center, session }) =>
    center.agents
      .filter((agent) => agent.isLoggedOn && agent !== session.agent)
      .map(({ person, state, isAvailable }) => ({
        name: person.displayName,
        number: person.phoneNumber,
        teamName: 'Customer support',
        inCallStatus: state.status,
        inCallStatusData: state.activity,
        available: isAvailable,
        imUserId: person.id,
        // Never the session's own id, which is a credential.
        soapSessionId: person.id,
      })),

  queues: ({ center }) =>
    center.queues.map((queue) => {
      const agents = center.agentsIn(queue);
      // The type's id is its position in `queueTypes`, so a new order of that list changes the ids
      // that clients get. The available are counted among the logged-on agents of the same queue.
      return {
        queueId: queue.id,
        queueName: queue.name,
        queueTypeId: queueTypes.indexOf(queue.type),
        totalLoggedOn: agents.length,
        totalAvailable: agents.filter(({ isAvailable }) => isAvailable).length,
        totalQueued: queue.waiting.length,
      };
    }),
});
