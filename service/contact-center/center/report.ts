/*
 * Turns the center's live objects into a snapshot of chosen fields: sessions, agents with their
 * interactions, and queues with the day's counts.
 */
import type { Center } from './center';
import type { Interaction } from './interaction';

/**
 * An interaction refers to its agent, whose interactions lead back to it. Picking fields here
 * keeps that circle out of the report.
 */
const describe = ({ id, type, state, customer, queue }: Interaction) => ({
  id,
  type,
  state,
  customer: customer.displayName,
  queue: queue?.name,
});

/** What the center holds, as plain data. */
export function reportOn(center: Center) {
  return {
    sessions: center.sessions.map(({ id, agent, client, lastAcknowledgement }) => ({
      id,
      agent: agent.person.id,
      isRegistered: client !== undefined,
      state: agent.state,
      postedStates: agent.history,
      lastAcknowledgement,
    })),
    agents: center.agents.map(({ person, isLoggedOn, state, interactions }) => ({
      id: person.id,
      isLoggedOn,
      state,
      interactions: [...interactions].map(describe),
    })),
    queues: center.queues.map(({ id, name, type, waiting, today }) => ({
      id,
      name,
      type,
      waiting: waiting.length,
      ...today,
    })),
  };
}
