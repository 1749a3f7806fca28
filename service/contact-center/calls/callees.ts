/*
 * Decides how a dialled party behaves and plays the wait until they answer. A number is matched to
 * a person, whose agent status or presence gives the reaction, unless a control has set one
 * reaction for everybody. `dial` turns the reaction into a delay and then into success or a
 * `CallFailure`.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import type { Party, PresenceStatus } from '#shared/service-api/records';
import { asParty, people } from '../../accounts/people';
import type { Center } from '../center/center';
import type { CallFailure } from './failures';

export const calleeReactions = ['as-usual', 'answers', 'busy', 'no-answer'] as const;
type Reaction = (typeof calleeReactions)[number];

export const usualRingMs = 1500;

const reactionsByPresence: Partial<Record<PresenceStatus, Reaction>> = {
  busy: 'busy',
  dnd: 'busy',
  inMeeting: 'busy',
  away: 'no-answer',
  offline: 'no-answer',
};

const digitsOf = (number: string) => number.replace(/\D/g, '');

/** Plays whoever an agent dials. */
export class Callees {
  reaction: Reaction = 'as-usual';
  /** Until they answer. Who doesn't lets it ring ten times as long. */
  ringMs = usualRingMs;

  constructor(private readonly center: Center) {}

  partyAt(number: string): Party {
    const person = this.personAt(number);
    return person ? asParty(person) : { id: digitsOf(number), displayName: number, phoneNumber: number };
  }

  isBusy(number: string): boolean {
    return this.reactionAt(number) === 'busy';
  }

  /** Gives nothing when they answer. The signal's reason is a `CallFailure`. */
  async dial(number: string, timeoutMs: number, signal: AbortSignal): Promise<CallFailure | undefined> {
    const reaction = this.reactionAt(number);
    if (reaction === 'busy') return 'LineIsBusy';
    const ringMs = reaction === 'answers' ? this.ringMs : this.ringMs * 10;
    try {
      // The wait stops at whichever comes first, the reaction or the caller's timeout, and an
      // abort makes it reject. It does not keep the process running.
      await sleep(Math.min(ringMs, timeoutMs), undefined, { signal, ref: false });
    } catch {
      return signal.reason;
    }
    // With the usual 1500 ms, a party who answers does so after 1.5 seconds, but a timeout of 1000
    // ms still gives `RingNoAnswer`.
    return reaction === 'answers' && ringMs <= timeoutMs ? undefined : 'RingNoAnswer';
  }

  /** By the whole number or by the extension. */
  private personAt(number: string) {
    const everybody = [...Object.values(people), ...this.center.agents.map(({ person }) => person)];
    // The extension is the last three characters, so `130` finds the person at `+1 415 555 0130`.
    return everybody.find(({ phoneNumber }) =>
      [digitsOf(phoneNumber), phoneNumber.slice(-3)].includes(digitsOf(number)),
    );
  }

  private reactionAt(number: string): Reaction {
    if (this.reaction !== 'as-usual') return this.reaction;
    const person = this.personAt(number);
    if (!person) return 'answers';
    const agent = this.center.agentOf(person.id);
    // For an agent who is logged on, availability outranks presence. Unknown numbers and presences
    // outside the table answer.
    if (agent?.isLoggedOn) return agent.isAvailable ? 'answers' : 'busy';
    return reactionsByPresence[person.presence?.status ?? 'unknown'] ?? 'answers';
  }
}
