import { randomUUID } from 'node:crypto';
import { EventEmitter } from 'node:events';
import type { QueueType } from '#shared/contact-center/directory';
import type { Party } from '#shared/service-api/records';
import { type Agent, type AgentState, notSet } from './agent';
import type { Interaction, Player } from './interaction';
import type { Queue } from './queue';
import { Session } from './session';
import { initialSettings } from './settings';

/** Three missed keep-alives. */
const sessionLifeMs = 10 * 60_000;

const secondsSince = (time: number) => (Date.now() - time) / 1000;

interface Events {
  /** Once for all that changed in one go, and at every `tick`. */
  change: [];
  'agent-state': [Agent];
}

/** The one truth about agents, queues and interactions, for agent and supervisor alike. */
export class Center extends EventEmitter<Events> {
  readonly agents: Agent[] = [];
  readonly queues: Queue[] = [];
  readonly settings = { ...initialSettings };
  /** The cookies of the sessions that were ended over their agent's head. */
  readonly terminated = new Set<string>();
  private isChanging = false;

  get sessions(): Session[] {
    return this.agents.flatMap(({ session }) => session ?? []);
  }

  agentOf(personId: string): Agent | undefined {
    return this.agents.find(({ person }) => person.id === personId);
  }

  sessionOf(sessionId: unknown): Session | undefined {
    return this.sessions.find(({ id }) => id === sessionId);
  }

  /** Those who are logged on. */
  agentsIn(queue: Queue): Agent[] {
    return this.agents.filter(({ isLoggedOn, queues }) => isLoggedOn && queues.has(queue));
  }

  /** An agent has one session: the former one ends. */
  openSession(agent: Agent, cookie?: string): Session {
    if (agent.session) this.terminateSession(agent.session);
    agent.enter(notSet);
    agent.history = [];
    agent.session = new Session(agent, cookie);
    this.terminated.delete(agent.session.cookie);
    this.announce(agent);
    return agent.session;
  }

  terminateSession(session: Session): void {
    this.terminated.add(session.cookie);
    this.endSession(session);
  }

  endSession(session: Session): void {
    const { agent } = session;
    agent.enter(notSet);
    agent.session = undefined;
    session.changeClient(undefined);
    for (const interaction of [...agent.interactions]) {
      if (interaction.state === 'offered') this.requeue(interaction);
      else this.end(interaction);
      interaction.player?.agentLeft?.(interaction);
    }
    this.announce(agent);
  }

  setState(agent: Agent, state: AgentState): void {
    agent.enter(state);
    this.announce(agent);
  }

  enqueue(queue: Queue, customer: Party, player?: Player, queuedAt = Date.now()): Interaction {
    const { type } = queue;
    const interaction: Interaction = { id: randomUUID(), type, customer, state: 'waiting', queuedAt, player };
    this.requeue(interaction, queue);
    return interaction;
  }

  /** An interaction that an agent begins, like a call to the outside. */
  begin(agent: Agent, type: QueueType, customer: Party, player?: Player, id: string = randomUUID()): Interaction {
    const interaction: Interaction = { id, type, customer, state: 'waiting', queuedAt: Date.now(), player };
    this.answer(interaction, agent);
    return interaction;
  }

  /** An offer that came to nothing keeps its place; what an agent hands on waits anew. Without a queue it ends. */
  requeue(interaction: Interaction, queue = interaction.queue): void {
    if (interaction.state === 'active') interaction.queuedAt = Date.now();
    this.release(interaction);
    interaction.state = queue ? 'waiting' : 'ended';
    interaction.queue = queue;
    const ahead = queue?.waiting.findLastIndex(({ queuedAt }) => queuedAt <= interaction.queuedAt) ?? -1;
    queue?.waiting.splice(ahead + 1, 0, interaction);
  }

  answer(interaction: Interaction, agent: Agent): void {
    const { queue, queuedAt, state, type } = interaction;
    this.release(interaction);
    Object.assign(interaction, { state: 'active', agent, answeredAt: Date.now() });
    agent.interactions.add(interaction);
    if (type === 'Voice') agent.today.callsHandled++;
    if (!queue || state === 'active') return;
    queue.today.answered++;
    queue.today.waitSeconds += secondsSince(queuedAt);
    if (Date.now() - queuedAt <= queue.secondsAllowed * 1000) queue.today.answeredInTime++;
  }

  hold(interaction: Interaction, isHeld: boolean): void {
    const { queue, heldAt } = interaction;
    if (queue && heldAt && !isHeld) {
      queue.today.holdSeconds += secondsSince(heldAt);
      queue.today.talkSeconds -= secondsSince(heldAt);
    }
    interaction.heldAt = isHeld ? (heldAt ?? Date.now()) : undefined;
    this.changed();
  }

  end(interaction: Interaction): void {
    const { queue, state } = interaction;
    if (queue && (state === 'waiting' || state === 'offered')) queue.today.abandoned++;
    this.release(interaction);
    interaction.state = 'ended';
  }

  /** Lets time show: waits grow, and sessions that nobody keeps alive expire. */
  tick(): void {
    for (const session of this.sessions) if (Date.now() - session.lastHeardAt > sessionLifeMs) this.endSession(session);
    this.changed();
  }

  /** Routes what can be routed now, and tells the listeners. */
  changed(): void {
    if (this.isChanging) return;
    this.isChanging = true;
    setImmediate(() => {
      this.isChanging = false;
      this.route();
      this.emit('change');
    });
  }

  private announce(agent: Agent): void {
    this.emit('agent-state', agent);
    this.changed();
  }

  private release(interaction: Interaction): void {
    const { queue, state, answeredAt } = interaction;
    this.hold(interaction, false);
    if (queue && answeredAt && state === 'active') queue.today.talkSeconds += secondsSince(answeredAt);
    const waiting = interaction.queue?.waiting ?? [];
    if (waiting.includes(interaction)) waiting.splice(waiting.indexOf(interaction), 1);
    interaction.agent?.interactions.delete(interaction);
    interaction.agent = undefined;
    this.changed();
  }

  /** The longest wait goes to the agent who has been ready for longest, and whose client can be reached. */
  private route(): void {
    const reachable = this.agents.filter(({ session }) => session?.client).sort((a, b) => a.stateSince - b.stateSince);
    const waiting = this.queues.flatMap(({ waiting }) => waiting).sort((a, b) => a.queuedAt - b.queuedAt);
    for (const interaction of waiting) {
      const { player, queue, state } = interaction;
      if (!player || !queue || state !== 'waiting') continue;
      const agent = reachable.find((one) => one.queues.has(queue) && (player.suits?.(one) ?? one.isAvailable));
      if (!agent) continue;
      Object.assign(interaction, { state: 'offered', agent });
      agent.interactions.add(interaction);
      player.offer(interaction, agent);
    }
  }
}
