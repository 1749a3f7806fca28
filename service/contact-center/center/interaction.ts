import type { QueueType } from '#shared/contact-center/directory';
import type { Party } from '#shared/service-api/records';
import type { Agent } from './agent';
import type { Queue } from './queue';

/** What the center knows of a call, a chat or an e-mail. The rest is known to whoever plays its customer. */
export interface Interaction {
  readonly id: string;
  readonly type: QueueType;
  readonly customer: Party;
  /** None for what an agent began. */
  queue?: Queue;
  state: 'waiting' | 'offered' | 'active' | 'ended';
  /** To whom it is offered, or who works on it. */
  agent?: Agent;
  queuedAt: number;
  answeredAt?: number;
  /** While it is on hold. */
  heldAt?: number;
  /** Without one, it only fills its queue. */
  readonly player?: Player;
}

/** Plays the customer's side of an interaction. */
export interface Player {
  /** In place of the usual rule, that the agent is available and has nothing else to do. */
  suits?(agent: Agent): boolean;
  /** The center waits for `answer`, `requeue` or `end`. */
  offer(interaction: Interaction, agent: Agent): void;
  /** The agent's session is over. An offer has gone back to its queue; anything else has ended. */
  agentLeft?(interaction: Interaction): void;
}
