import { type BackendPhonebookRow, directoryEndpoints, queueTypes } from '#shared/contact-center/directory';
import type { Contact } from '#shared/service-api/records';
import { people } from '../../accounts/people';
import { callerIds, ivrs } from '../calls/first-data';
import { sessionRoutes } from './route';

function phonebookRow({ id, displayName, jobTitle, email, phoneNumber }: Contact): BackendPhonebookRow {
  const [firstName, ...lastName] = displayName.split(' ');
  return {
    id: `phonebook-${id}`,
    firstName,
    lastName: lastName.join(' '),
    title: jobTitle,
    location: 'Head office',
    mailbox: email,
    extension: phoneNumber.slice(-3),
    did: phoneNumber,
  };
}

export const directoryRoutes = sessionRoutes(directoryEndpoints, {
  phonebook: () => [people.amara, people.elena, people.kenji, people.pieter].map(phonebookRow),

  ivrs: () => ivrs,
  callerIds: () => callerIds,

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
