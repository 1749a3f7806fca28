/*
 * Fills an empty center with agents, queues, waiting customers and figures for the day so far.
 * Agents are added before queues, because adding a queue looks up who works in it. Conversations
 * begin last, since they need both. `setQueueCount` also serves later changes: it adds or removes
 * queues at the end of the list and leaves the others as they are.
 */
import { AgentAvailability, AgentStatus } from '#shared/contact-center/agent-state';
import { queueTypes } from '#shared/contact-center/directory';
import { UserScope } from '#shared/contact-center/session';
import { people, person } from '../../accounts/people';
import { Agent, type AgentState } from './agent';
import type { Center } from './center';
import { customerNumber, setCrowd } from './crowd';
import { Queue } from './queue';

const busy = (status: AgentStatus): AgentState => ({ status, availability: AgentAvailability.NotAvailable });
const available: AgentState = { status: AgentStatus.Available, availability: AgentAvailability.Available };

/** With how many wait, and how many were answered today. */
const queues = [
  ['Billing', 'Voice', 2, 46],
  ['Technical support', 'Voice', 6, 71],
  ['Sales', 'Voice', 0, 23],
  ['Website chat', 'Chat', 1, 38],
  ['Support e-mail', 'Email', 3, 29],
] as const;

/** Nobody works in it. */
const unattendedQueue = 'Returns';

const colleagues = [
  [people.lucia, available, ['Sales']],
  [person('noor', 'Noor Haddad', 'Support agent', 120, 'online'), busy(AgentStatus.BusyOnCall), ['Billing', 'Sales']],
  [
    person('felix', 'Felix Brandner', 'Support agent', 121, 'online'),
    busy(AgentStatus.BusyOnCall),
    ['Technical support'],
  ],
  [
    person('mei', 'Mei Nakamura', 'Support agent', 122, 'online'),
    busy(AgentStatus.BusyChatting),
    ['Website chat', 'Support e-mail'],
  ],
  [
    person('theo', 'Theo Marchand', 'Support agent', 123, 'online'),
    busy(AgentStatus.BusyOnBreak),
    ['Billing', 'Technical support'],
  ],
] as const;

/**
 * Credited to every agent alike, on top of the time that runs from the service's start.
 */
const morningSeconds = [
  [AgentStatus.Available, 2730],
  [AgentStatus.BusyOnCall, 4416],
  [AgentStatus.BusyWrappingUp, 612],
  [AgentStatus.BusyOnBreak, 900],
  [AgentStatus.NotSet, 135],
  [AgentStatus.BusyOther, 1200],
] as const;

export const firstQueueCount = queues.length;

function addQueue(center: Center, index: number): Queue {
  // Beyond the table, names and types are made up: index 5 gives 'Queue 6' with id 106, nobody
  // waiting, and a type taken in turn from `queueTypes`.
  const further = [`Queue ${index + 1}`, queueTypes[index % queueTypes.length] ?? 'Voice', 0, 0] as const;
  const [name, type, waiting, answered] = queues[index] ?? further;
  const queue = new Queue(101 + index, name, type);
  // The day's figures derive from the answered count, so they agree with one another. Billing's 46
  // give 41 answered in time, 2 abandoned, 2208 seconds of waiting, 11270 of talk and 1242 on
  // hold.
  Object.assign(queue.today, { answered, answeredInTime: Math.round(answered * 0.9), abandoned: answered >> 4 });
  Object.assign(queue.today, { waitSeconds: answered * 48, talkSeconds: answered * 245, holdSeconds: answered * 27 });
  center.queues.push(queue);
  setCrowd(center, queue, waiting);
  for (const [{ id }, , names] of colleagues) {
    if (names.some((own) => own === name)) center.agentOf(id)?.queues.add(queue);
  }
  // Agents who aren't played join every queue added here, while the played ones join just those
  // listed for them.
  for (const agent of center.agents) if (!agent.isPlayed) agent.queues.add(queue);
  return queue;
}

/** Of the queues that `agent` and `supervisor` work in. Those that stay keep all they have. */
export function setQueueCount(center: Center, count: number): void {
  // The unattended queue isn't counted, so it neither uses up a place nor gets removed. This array
  // is a snapshot: queues added by the next loop don't appear in it.
  const attended = center.queues.filter(({ name }) => name !== unattendedQueue);
  for (let index = attended.length; index < count; index++) addQueue(center, index);
  for (const queue of attended.slice(count)) {
    // Iterates over a copy, because ending an interaction takes it out of `waiting`. Each one
    // ended here counts as abandoned.
    for (const interaction of [...queue.waiting]) center.end(interaction);
    for (const agent of center.agents) agent.queues.delete(queue);
    center.queues.splice(center.queues.indexOf(queue), 1);
  }
  center.changed();
}

/** A small center around noon. */
export function addFirstData(center: Center): void {
  center.agents.push(new Agent(people.agent, UserScope.Agent), new Agent(people.supervisor, UserScope.TeamLead));
  for (const [colleague, state] of colleagues) {
    const agent = new Agent(colleague, UserScope.Agent);
    // Must be set before the queues are added, or these agents would join all of them.
    agent.isPlayed = true;
    agent.enter(state);
    center.agents.push(agent);
  }

  // Pushed directly instead of through `addQueue`, which would put the unplayed agents in it. With
  // nobody in it, a transfer to this queue is refused as 'QueueUnattended'.
  center.queues.push(new Queue(100, unattendedQueue, 'Voice'));
  setQueueCount(center, firstQueueCount);

  for (const [index, agent] of center.agents.entries()) {
    for (const [status, seconds] of morningSeconds) agent.credit(status, seconds);
    // The first queue in the order of adding, not in the colleague's own list.
    const [queue] = agent.queues;
    const isWorking = [AgentStatus.BusyOnCall, AgentStatus.BusyChatting].includes(agent.state.status);
    // Answered at once and without a player, so routing never offers it. It also raises the
    // queue's answered count, for Billing from 46 to 47.
    if (queue && isWorking) center.answer(center.enqueue(queue, customerNumber(index)), agent);
    // Comes after `answer`, which has already added one to `callsHandled` for a voice call; the
    // fixed 18 replaces that.
    Object.assign(agent.today, { callsHandled: 18, callsMissed: 1, transfers: 2 });
  }
}
