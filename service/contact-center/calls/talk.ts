import { randomUUID } from 'node:crypto';
import { type DialingReason, DialingState } from '#shared/contact-center/call-events';
import type { Party } from '#shared/service-api/records';
import type { Center } from '../center/center';
import type { Interaction } from '../center/interaction';
import type { Session } from '../center/session';
import { type CallFailure, refusal } from './failures';

/** A party that is consulted, or dialled for a conference. */
export interface SecondLeg {
  readonly id: string;
  readonly reason: DialingReason.Transfer | DialingReason.Conference;
  readonly party: Party;
  readonly dialling: AbortController;
  isAnswered: boolean;
  isOnHold: boolean;
}

/** What an agent has made of an answered call. */
export class Talk {
  isMuted = false;
  second?: SecondLeg;
  /** Of the conference, beside agent and customer. By their member id. */
  readonly guests = new Map<string, Party>();

  constructor(
    private readonly center: Center,
    private readonly interaction: Interaction,
    private readonly session: Session,
    /** The customer's leg. */
    readonly audioPathId: string,
    public isRecording: boolean,
  ) {}

  get isOnHold(): boolean {
    return this.interaction.heldAt !== undefined;
  }

  hold(isOnHold: boolean): void {
    this.center.hold(this.interaction, isOnHold);
    this.isMuted = false;
  }

  switchTo(legId: string): void {
    const { second } = this;
    if (!second) throw refusal('CalleeHungUpOrInvalidCallId');
    if (legId !== second.id && legId !== this.audioPathId) throw refusal('RecordNotFound');
    this.hold(legId === second.id);
    second.isOnHold = !this.isOnHold;
  }

  /** The customer waits meanwhile. Ends when the party has answered, and takes the place of a second leg that still stands. */
  async dialSecond(
    reason: SecondLeg['reason'],
    party: Party,
    ring: (signal: AbortSignal) => Promise<CallFailure | undefined>,
  ): Promise<void> {
    this.dropSecond();
    const leg = {
      id: randomUUID(),
      reason,
      party,
      dialling: new AbortController(),
      isAnswered: false,
      isOnHold: false,
    };
    this.second = leg;
    this.center.hold(this.interaction, true);
    this.tellProgress(leg, DialingState.Dialing);
    const failure = await ring(leg.dialling.signal);
    if (failure) {
      if (this.second === leg) this.backToCustomer();
      throw refusal(failure);
    }
    leg.isAnswered = true;
    this.tellProgress(leg, DialingState.Answered);
  }

  /** Takes the second party off its own leg, to hand the call over to it or to let it join. */
  takeSecond(reason: SecondLeg['reason']): Party {
    const { second } = this;
    if (second?.reason !== reason || !second.isAnswered) throw refusal('CalleeHungUpOrInvalidCallId');
    this.second = undefined;
    this.tellProgress(second, DialingState.Ended);
    this.center.hold(this.interaction, false);
    return second.party;
  }

  dropSecond(why: CallFailure = 'OperationAborted'): void {
    const { second } = this;
    if (!second) return;
    this.second = undefined;
    second.dialling.abort(why);
    this.tellProgress(second, DialingState.Ended);
  }

  /** Somebody who has answered leaves the customer waiting. */
  secondHangsUp(): void {
    const wasAnswered = this.second?.isAnswered;
    this.dropSecond('CalleeHungUpOrInvalidCallId');
    if (!wasAnswered) this.center.hold(this.interaction, false);
  }

  backToCustomer(): void {
    this.dropSecond();
    this.center.hold(this.interaction, false);
  }

  private tellProgress({ id, reason }: SecondLeg, state: DialingState): void {
    this.session.tell('AgentHub', 'OutboundDialingProgress', {
      DialingState: state,
      DialingReason: reason,
      DstCallId: id,
    });
  }
}
