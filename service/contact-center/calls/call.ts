/*
 * Follows a call from its queue through the offer to an agent, the ringing and the talk until it
 * ends. `offer` opens a `Stay`, which holds all that belongs to the call's time with one agent.
 * Leaving the agent discards the stay and aborts its signal, so that work still waiting for the
 * application, the phone or the customer can tell that it is out of date. From there the call is
 * requeued or ended in the center.
 */
import { randomUUID } from 'node:crypto';
import { DialingReason, DialingState } from '#shared/contact-center/call-events';
import type { TransferField } from '#shared/contact-center/calls';
import type { CallState, Sent, Call as VoiceCall } from '#shared/service-api/records';
import type { Agent, AgentState } from '../center/agent';
import type { Interaction, Player } from '../center/interaction';
import type { Queue } from '../center/queue';
import type { Session } from '../center/session';
import { announce, tellOutcome } from './announcements';
import type { CallFailure } from './failures';
import type { Switchboard } from './switchboard';
import { Talk } from './talk';

export const queueCallKinds = ['inbound', 'callback', 'scheduled', 'click-to-dial'] as const;
export type CallKind = (typeof queueCallKinds)[number] | 'dial-out';

export interface CallOptions {
  /** For how long the agent's phone rings, or the customer's. */
  ringSeconds: number;
  isRecorded: boolean;
  isAssisted?: boolean;
  /** The address that the agent's application opens. */
  page?: string;
  /** What the phone menu found out about the caller. */
  info?: string;
  notes?: string;
}

/** From the offer to an agent until the call leaves that agent. */
interface Stay {
  readonly session: Session;
  /** Its reason is a `CallFailure`. */
  readonly left: AbortController;
  stage: 'offered' | 'ringing' | 'active';
  /**
   * Set when the pick-up comes before the phone rings; `ringAgent` then answers at once.
   */
  isPickedUp?: boolean;
  phone?: Sent<VoiceCall>;
  talk?: Talk;
}

/** The agent's new status may still be on its way. */
const passOverMs = 5000;

/** Plays the customer's side of a call, and the network between the phones. */
export class Call implements Player {
  readonly interaction: Interaction;
  /** Who had it, and so may read and write its transfer information. */
  readonly handlers = new Set<Agent>();
  transferFields: TransferField[] = [];
  forwardedTo?: string;
  private stay?: Stay;
  private passedOver?: { state: AgentState; until: number };

  constructor(
    private readonly board: Switchboard,
    readonly kind: CallKind,
    readonly options: CallOptions,
    register: (player: Player) => Interaction,
  ) {
    // `register` runs before `interaction` is set, so it must not read the call's `id`.
    this.interaction = register(this);
  }

  get id(): string {
    return this.interaction.id;
  }

  get direction() {
    return this.kind === 'inbound' ? 'inbound' : 'outbound';
  }

  get stage() {
    // Without an agent the interaction decides: a call that was passed over counts as waiting
    // again.
    return this.stay?.stage ?? (this.interaction.state === 'ended' ? 'ended' : 'waiting');
  }

  get talk(): Talk | undefined {
    return this.stay?.talk;
  }

  /** The agent asked for this call, so only the customer's phone rings. */
  get isDialled(): boolean {
    return this.kind === 'dial-out' || this.kind === 'click-to-dial';
  }

  /**
   * Whoever passed the call over is refused for five seconds, or until their state differs from
   * the one remembered then. Otherwise the requeued call could return at once to the agent who
   * just missed it.
   */
  suits({ isAvailable, state }: Agent): boolean {
    return isAvailable && !(this.passedOver?.state === state && Date.now() < this.passedOver.until);
  }

  offer(_interaction: Interaction, { session }: Agent): void {
    if (session) void this.present(session);
  }

  agentLeft(): void {
    this.leaveAgent('OperationAborted');
  }

  pickUp(): void {
    const { stay } = this;
    if (stay?.phone) this.board.phoneOf(stay.session.agent).moveCall(stay.phone.callID, 'active');
    else if (stay) stay.isPickedUp = true;
  }

  /** An unanswered call keeps its place in the queue. */
  passOver(why: CallFailure): void {
    const agent = this.stay?.session.agent;
    if (!agent) return;
    if (why === 'AgentRingNoAnswer') agent.today.callsMissed++;
    // Marked before the requeue, so that an offer following from it already finds this agent
    // refused by `suits`. Only an unanswered phone counts as a missed call; an application that
    // declines does not.
    this.passedOver = { state: agent.state, until: Date.now() + passOverMs };
    this.leaveAgent(why);
    this.board.center.requeue(this.interaction);
  }

  end(why: CallFailure): void {
    this.leaveAgent(why);
    this.board.center.end(this.interaction);
  }

  /**
   * Hanging up during the talk, or on a call that the agent asked for, ends it for the customer
   * too. Declining a ringing inbound, callback or scheduled call only sends it back to its queue.
   */
  endByAgent(): void {
    if (this.talk || this.isDialled) this.end('OperationAborted');
    else this.passOver('AgentRingNoAnswer');
  }

  /** Into a queue it waits anew. Anywhere else it leaves the center. */
  forward(destination: string, queue?: Queue): void {
    if (this.stay) this.stay.session.agent.today.transfers++;
    this.forwardedTo = destination;
    this.leaveAgent('OperationAborted');
    if (queue) this.board.center.requeue(this.interaction, queue);
    else this.board.center.end(this.interaction);
  }

  private async present(session: Session): Promise<void> {
    const stay: Stay = { session, left: new AbortController(), stage: 'offered' };
    const { signal } = stay.left;
    this.stay = stay;
    this.handlers.add(session.agent);
    const isAccepted = (await announce(session, this))?.ErrorCode === 'Success';
    // The agent may have lost the call while the application was deciding. An accepted offer still
    // needs its closing event, which `leaveAgent` does not send for a stay in the `offered` stage;
    // a declined one needs nothing.
    if (signal.aborted) return isAccepted ? tellOutcome(session, this.kind, signal.reason) : undefined;
    if (!isAccepted) return this.passOver('AgentNotReady');
    stay.stage = 'ringing';
    if (this.isDialled) await this.dialCustomer(stay);
    else this.ringAgent(stay);
  }

  private ringAgent(stay: Stay): void {
    const { customer, queue } = this.interaction;
    stay.phone = this.board.phoneOf(stay.session.agent).ring(customer, this.options.ringSeconds, {
      queueCall: { callId: this.id, queue: queue?.name },
      // Moves of an earlier stay's phone are ignored, including the one that `leaveAgent` causes
      // itself when it stops the phone.
      onMove: (state) => this.stay === stay && this.followPhone(stay, state),
    });
    if (stay.isPickedUp) this.pickUp();
  }

  private followPhone(stay: Stay, state: CallState): void {
    // A call answered elsewhere counts as picked up. Any other state, such as declined or missed,
    // is the agent's refusal or hang-up. An inbound call uses its own id for the audio path, while
    // the other kinds announce a new one first.
    if (state !== 'active' && state !== 'answered-elsewhere') this.endByAgent();
    else this.connect(stay, this.kind === 'inbound' ? this.id : this.openAudioPath(stay));
  }

  private async dialCustomer(stay: Stay): Promise<void> {
    const audioPathId = this.openAudioPath(stay);
    const { phoneNumber } = this.interaction.customer;
    const failure = await this.board.callees.dial(phoneNumber, this.options.ringSeconds * 1000, stay.left.signal);
    // Leaving aborts the dialling, which then reports the abort's reason as a failure. Without
    // this check that would end a call which may already be waiting in another queue.
    if (this.stay !== stay) return;
    if (failure) this.end(failure);
    else this.connect(stay, audioPathId);
  }

  private openAudioPath({ session }: Stay): string {
    const DstCallId = randomUUID();
    session.tell('AgentHub', 'OutboundDialingProgress', {
      DialingState: DialingState.Dialing,
      DialingReason: this.kind === 'dial-out' ? DialingReason.Dialout : DialingReason.ServerInitiatedDialout,
      DstCallId,
    });
    return DstCallId;
  }

  private connect(stay: Stay, audioPathId: string): void {
    stay.stage = 'active';
    stay.talk = new Talk(this.board.center, this.interaction, stay.session, audioPathId, this.options.isRecorded);
    if (this.interaction.state !== 'active') this.board.center.answer(this.interaction, stay.session.agent);
    tellOutcome(stay.session, this.kind);
  }

  /** Of a call that is only offered, the agent hears no more until the offer is answered. */
  private leaveAgent(why: CallFailure): void {
    const { stay } = this;
    if (!stay) return;
    const { session, stage, phone, talk } = stay;
    // Cleared before anything else, because the abort and the phone's move below can call back
    // into this object and must find the stay gone.
    this.stay = undefined;
    stay.left.abort(why);
    talk?.dropSecond('CallerHungUpOrInvalidCallId');
    // The stage decides what the application hears: a ringing call gets its outcome with the
    // reason, an active one `endOfCall`, and an offered one nothing yet.
    if (stage === 'ringing') tellOutcome(session, this.kind, why);
    if (stage === 'active') void session.ask('AgentHub', 'endOfCall', { CallId: this.id });
    if (phone?.state === 'ringing' || phone?.state === 'active') {
      // A phone still ringing shows a missed call and an active one an ended call. One that has
      // already moved on, for example after the agent declined, is left as it is.
      this.board.phoneOf(session.agent).moveCall(phone.callID, phone.state === 'active' ? 'ended' : 'missed');
    }
  }
}
