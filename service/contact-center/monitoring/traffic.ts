/*
 * Plays a busy contact center, second by second. Each tick may bring a caller, lets waiting
 * callers give up, and then moves each played agent one step on: ready, answering, holding, ending
 * or on a break. All chance comes from one seeded generator, so the order and number of draws are
 * part of the result. Changes go through the switchboard and the center, which hold the state of
 * calls and agents.
 */
import { AgentAvailability, AgentStatus } from '#shared/contact-center/agent-state';
import type { Switchboard } from '../calls/switchboard';
import type { Agent } from '../center/agent';
import type { Center } from '../center/center';
import { customerNumber } from '../center/crowd';
import type { Interaction } from '../center/interaction';

/** What happens with which chance in one second. */
const chances = {
  caller: 0.2,
  hangUp: 0.006,
  answer: 0.5,
  hold: 0.04,
  resume: 0.15,
  end: 0.06,
  ready: 0.2,
  break: 0.01,
};

/** Park and Miller's generator: the same seed gives the same day. */
function seeded(seed: number): () => number {
  // The seed must not be 0 or another multiple of 2147483647, as the state would then stay 0.
  let state = seed;
  const next = () => {
    // The product stays below 2 ** 53, so it is exact. The state stays below the modulus, so a
    // result is always less than 1.
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
  // The first values of a small seed are small too.
  next();
  return next;
}

/** Callers come and go, and are offered to signed-in agents. The colleagues whom the service plays take the rest. */
export class Traffic {
  private random = seeded(1);
  private callers = 0;
  private clock?: NodeJS.Timeout;
  private readonly center: Center;
  /**
   * Marks the calls made here, since only these may hang up by chance. Weak, so finished calls can
   * be forgotten.
   */
  private readonly ownCalls = new WeakSet<Interaction>();

  constructor(private readonly switchboard: Switchboard) {
    this.center = switchboard.center;
  }

  start(seed: number): void {
    // Without this a second start would leave the first clock running beside the new one.
    this.stop();
    this.random = seeded(seed);
    this.clock = setInterval(() => this.playSecond(), 1000).unref();
  }

  stop(): void {
    clearInterval(this.clock);
  }

  private playSecond(): void {
    if (this.happens('caller')) this.addCaller();
    // flatMap makes a new list, so ending a call doesn't disturb the loop.
    for (const call of this.center.queues.flatMap(({ waiting }) => waiting)) {
      // The draw comes last, so calls that can't hang up use no random number.
      if (this.ownCalls.has(call) && call.state === 'waiting' && this.happens('hangUp')) this.center.end(call);
    }
    for (const agent of this.center.agents) if (agent.isPlayed) this.play(agent);
  }

  private happens(event: keyof typeof chances): boolean {
    return this.random() < chances[event];
  }

  private addCaller(): void {
    const { center } = this;
    // Queues without agents get no callers, as nobody would answer them.
    const queues = center.queues.filter((queue) => queue.type === 'Voice' && center.agentsIn(queue).length > 0);
    // With no queue to choose from the index is 0, the queue is undefined and no caller is added.
    const queue = queues[Math.floor(this.random() * queues.length)];
    if (!queue) return;
    const options = { ringSeconds: 20, isRecorded: false };
    this.ownCalls.add(this.switchboard.enqueue('inbound', queue, customerNumber(++this.callers), options).interaction);
  }

  private play(agent: Agent): void {
    // An agent with any work takes no new call. Work other than a voice call is left alone here.
    const [work] = agent.interactions;
    if (work) {
      if (work.type === 'Voice') this.talk(agent, work);
    } else if (!agent.isAvailable) {
      if (this.happens('ready')) this.become(agent, AgentStatus.Available);
    } else if (this.happens('break')) {
      this.become(agent, AgentStatus.BusyOnBreak);
    } else if (this.happens('answer')) {
      this.answer(agent);
    }
  }

  private answer(agent: Agent): void {
    // Takes the call that has waited longest over all the agent's queues. One that has a player is
    // passed over unless it was made here.
    const [call] = [...agent.queues]
      .flatMap(({ waiting }) => waiting)
      .filter((one) => one.type === 'Voice' && one.state === 'waiting' && (!one.player || this.ownCalls.has(one)))
      .sort((a, b) => a.queuedAt - b.queuedAt);
    if (!call) return;
    this.center.answer(call, agent);
    this.become(agent, AgentStatus.BusyOnCall);
  }

  private talk(agent: Agent, call: Interaction): void {
    // A held call can only be resumed, never ended. For one in progress the end is drawn only if
    // no hold came up, which makes it 0.96 * 0.06 = 0.0576 a second.
    if (call.heldAt) {
      if (this.happens('resume')) this.center.hold(call, false);
    } else if (this.happens('hold')) {
      this.center.hold(call, true);
    } else if (this.happens('end')) {
      this.center.end(call);
      // This makes the agent unavailable until "ready" comes up, which at 0.2 a second takes about
      // five seconds.
      this.become(agent, AgentStatus.BusyWrappingUp);
    }
  }

  private become(agent: Agent, status: AgentStatus): void {
    const availability =
      status === AgentStatus.Available ? AgentAvailability.Available : AgentAvailability.NotAvailable;
    this.center.setState(agent, { status, availability });
  }
}
