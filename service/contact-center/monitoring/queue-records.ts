/*
 * Turns the center's queues, agents and calls into the records that the supervisor's queue view
 * receives. The functions only read, and work out each record anew from the current state. Times
 * are passed on as they stand, with thresholds in milliseconds beside them, so that the receiver
 * can tell by itself when a limit is passed.
 */
import type {
  ActiveVoiceInteraction,
  MonitoredAgent,
  SentItem,
  WaitingVoiceInteraction,
} from '#shared/contact-center/queue-monitoring';
import type { Agent } from '../center/agent';
import type { Center } from '../center/center';
import type { Interaction } from '../center/interaction';
import type { Queue } from '../center/queue';
import { teamOf } from './data-sources';

/**
 * Ten minutes, the same for every active call.
 */
export const callThresholdMs = 10 * 60_000;
export const holdThresholdMs = 60_000;

/** Where nobody waits there is nothing to count, and the figures are null. */
export function describeQueue(queue: Queue, center: Center, supervisor: Agent): SentItem<'Queues'>['queues'][number] {
  // The first in the waiting list is taken for the one who has waited longest, so the list must be
  // in order of arrival. The join state is that of the supervisor who is watching, so the same
  // queue can give different records to two supervisors.
  const { id, name, type, waiting, exceeding } = queue;
  const agents = center.agentsIn(queue);
  return {
    id,
    name,
    type,
    waiting: waiting.length || null,
    exceeding: exceeding || null,
    minStartTime: waiting[0]?.queuedAt ?? null,
    // This center takes no requests for a callback.
    callbacks: 0,
    agentsLogged: agents.length,
    agentsAvailable: agents.filter(({ isAvailable }) => isAvailable).length,
    joinLeaveState: supervisor.queues.has(queue),
  };
}

/**
 * The session id here is the person's id, as it is for active calls, so the two records can be
 * matched.
 */
export function describeAgent(agent: Agent): MonitoredAgent {
  const { person, state, stateSince, queues } = agent;
  return {
    sessionId: person.id,
    name: person.displayName,
    title: person.jobTitle ?? '',
    team: teamOf(agent),
    status: state.status,
    activity: state.activity,
    statusStartTime: stateSince,
    queueIds: [...queues].map(({ id }) => id),
  };
}

/**
 * Found by way of the agents, so a call that no agent has isn't among them.
 */
export function activeCalls(center: Center): Interaction[] {
  return center.agents
    .flatMap(({ interactions }) => [...interactions])
    .filter(({ type, state }) => type === 'Voice' && state === 'active');
}

export function describeActiveCall({ id, agent, customer, answeredAt, heldAt }: Interaction): ActiveVoiceInteraction {
  return {
    interactionId: id,
    sessionId: agent?.person.id ?? '',
    callingNumber: customer.phoneNumber,
    callingName: customer.displayName,
    interactionStartTime: answeredAt,
    interactionThresholdMs: callThresholdMs,
    holdStartTime: heldAt,
    holdThresholdMs,
  };
}

export function describeWaitingCall({ id, customer, queuedAt }: Interaction, queue: Queue): WaitingVoiceInteraction {
  // The queue allows seconds and the record wants milliseconds: 20 seconds become 20000, and the
  // call is due 20000 ms after it was queued.
  const interactionThresholdMs = queue.secondsAllowed * 1000;
  return {
    interactionId: id,
    callingNumber: customer.phoneNumber,
    callerName: customer.displayName,
    callStartTime: queuedAt,
    interactionThresholdMs,
    dueDate: queuedAt + interactionThresholdMs,
    // The center serves callers in turn, so all are equal.
    priority: 1,
  };
}
