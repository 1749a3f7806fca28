/*
 * Keeps the list of calls and ties each one to an interaction in the center. Incoming and outgoing
 * calls are both built with a function that receives the call's player and creates the
 * interaction, then added to the list. Which call an agent has is not stored here but read from
 * the interactions, so it follows whatever the center does. The board also listens for agent
 * states, to take back an offer from an agent who is no longer available.
 */
import { AgentAvailability } from '#shared/contact-center/agent-state';
import type { transferEntryModes } from '#shared/contact-center/calls';
import type { Party } from '#shared/service-api/records';
import type { Account } from '../../accounts/account';
import type { AccountName, Accounts } from '../../accounts/accounts';
import type { Agent } from '../center/agent';
import type { Center } from '../center/center';
import type { Queue } from '../center/queue';
import { Call, type CallKind, type CallOptions } from './call';
import { Callees } from './callees';
import { refusal } from './failures';

const rememberedEndedCalls = 200;
const dialOutOptions: CallOptions = { ringSeconds: 45, isRecorded: false };

/** All calls that the service plays. */
export class Switchboard {
  /** Oldest first. */
  readonly calls: Call[] = [];
  readonly callees: Callees;
  transferEntryMode: (typeof transferEntryModes)[number] = 'OPTIONAL';

  constructor(
    readonly center: Center,
    private readonly accounts: Accounts,
  ) {
    this.callees = new Callees(center);
    center.on('agent-state', (agent) => this.withdrawOffer(agent));
  }

  /** Only those with an account have a session, and so get calls. */
  phoneOf({ person }: Agent): Account {
    return this.accounts[person.id as AccountName];
  }

  /** The one that is offered to the agent, or that the agent is on. */
  callOf(agent: Agent): Call | undefined {
    // The center clears `interaction.agent` on release, so ended and requeued calls don't match.
    // The search runs from the newest call backwards.
    return this.calls.findLast(({ interaction }) => interaction.agent === agent);
  }

  enqueue(kind: CallKind, queue: Queue, customer: Party, options: CallOptions): Call {
    return this.add(new Call(this, kind, options, (player) => this.center.enqueue(queue, customer, player)));
  }

  dialOut(agent: Agent, id: string, number: string): void {
    // Must come before the interaction is begun, because `center.begin` makes it active at once
    // and counts a handled call for the agent.
    if (this.callOf(agent)) throw refusal('AgentNotReady');
    const customer = this.callees.partyAt(number);
    const call = new Call(this, 'dial-out', dialOutOptions, (player) =>
      this.center.begin(agent, 'Voice', customer, player, id),
    );
    this.add(call).offer(call.interaction, agent);
  }

  report() {
    return this.calls.map(({ id, kind, stage, interaction, talk, forwardedTo, transferFields }) => ({
      id,
      kind,
      stage,
      customer: interaction.customer.displayName,
      forwardedTo,
      transferFields,
      talk: talk && {
        isOnHold: talk.isOnHold,
        isMuted: talk.isMuted,
        isRecording: talk.isRecording,
        guests: [...talk.guests.values()].map(({ displayName }) => displayName),
        second: talk.second && {
          id: talk.second.id,
          isAnswered: talk.second.isAnswered,
          isOnHold: talk.second.isOnHold,
        },
      },
    }));
  }

  private add(call: Call): Call {
    const ended = this.calls.filter(({ stage }) => stage === 'ended');
    // Only ended calls are dropped, oldest first: with 203 of them the slice yields the first 3,
    // with 200 or fewer it is empty. Live calls stay however many there are. `filter` made a
    // separate array, so splicing `calls` doesn't disturb the loop.
    for (const old of ended.slice(0, -rememberedEndedCalls)) this.calls.splice(this.calls.indexOf(old), 1);
    this.calls.push(call);
    return call;
  }

  /** The application forgets a ringing caller when the agent takes another status. */
  private withdrawOffer(agent: Agent): void {
    const call = this.callOf(agent);
    // Leaves alone calls of another kind, answered calls, and agents whose new state is still
    // Available. Without the `talk` check, a status change in mid-conversation would pass over the
    // running call.
    if (call?.kind !== 'inbound' || call.talk || agent.state.availability === AgentAvailability.Available) return;
    call.passOver('AgentNotReady');
  }
}
