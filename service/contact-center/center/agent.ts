import { AgentAvailability, AgentStatus } from '#shared/contact-center/agent-state';
import type { UserScope } from '#shared/contact-center/session';
import type { Contact } from '#shared/service-api/records';
import type { Interaction } from './interaction';
import type { Queue } from './queue';
import type { Session } from './session';

export interface AgentState {
  status: AgentStatus;
  availability: AgentAvailability;
  /** The name of a custom activity. */
  activity?: string;
}

export const notSet: AgentState = { status: AgentStatus.NotSet, availability: AgentAvailability.NotAvailable };

const rememberedStates = 100;

export class Agent {
  readonly queues = new Set<Queue>();
  /** Offered or active. */
  readonly interactions = new Set<Interaction>();
  readonly today = { callsHandled: 0, callsMissed: 0, transfers: 0 };
  session?: Session;
  /** The service plays this agent, who is logged on without a session. */
  isPlayed = false;
  state = notSet;
  stateSince = Date.now();
  /** The latest states, oldest first. */
  history: AgentState[] = [];
  private readonly millisecondsIn = new Map<AgentStatus, number>();

  constructor(
    readonly person: Contact,
    readonly scope: UserScope,
  ) {}

  get extension(): string {
    return this.person.phoneNumber.slice(-3);
  }

  get isLoggedOn(): boolean {
    return this.isPlayed || this.session !== undefined;
  }

  /** For the work of a queue: an agent who only answers calls takes those of colleagues. */
  get isAvailable(): boolean {
    return this.isLoggedOn && this.state.availability === AgentAvailability.Available && this.interactions.size === 0;
  }

  /** Today, while logged on. */
  secondsIn(...statuses: AgentStatus[]): number {
    return Math.floor(statuses.reduce((sum, status) => sum + this.timeIn(status), 0) / 1000);
  }

  /** Counts time that lies before the service's start. */
  credit(status: AgentStatus, seconds: number): void {
    this.millisecondsIn.set(status, (this.millisecondsIn.get(status) ?? 0) + seconds * 1000);
  }

  /** For the center, which tells the others. */
  enter(state: AgentState): void {
    this.millisecondsIn.set(this.state.status, this.timeIn(this.state.status));
    this.state = state;
    this.stateSince = Date.now();
    this.history = [...this.history, state].slice(-rememberedStates);
  }

  private timeIn(status: AgentStatus): number {
    const running = this.isLoggedOn && status === this.state.status ? Date.now() - this.stateSince : 0;
    return (this.millisecondsIn.get(status) ?? 0) + running;
  }
}
