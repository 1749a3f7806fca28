import type { QueueType } from '#shared/contact-center/directory';
import type { Interaction } from './interaction';

const secondsAllowed: Record<QueueType, number> = { Voice: 300, Chat: 300, Email: 4 * 60 * 60 };

export class Queue {
  /** Oldest first. An interaction stays here while it is offered. */
  readonly waiting: Interaction[] = [];
  readonly today = { answered: 0, answeredInTime: 0, abandoned: 0, waitSeconds: 0, talkSeconds: 0, holdSeconds: 0 };

  constructor(
    readonly id: number,
    readonly name: string,
    readonly type: QueueType,
  ) {}

  /** A longer wait misses the service level. */
  get secondsAllowed(): number {
    return secondsAllowed[this.type];
  }

  get longestWaitSeconds(): number {
    const [first] = this.waiting;
    return first ? Math.floor((Date.now() - first.queuedAt) / 1000) : 0;
  }

  /** How many have waited too long. */
  get exceeding(): number {
    return this.waiting.filter(({ queuedAt }) => Date.now() - queuedAt > this.secondsAllowed * 1000).length;
  }
}

/** The share of the day's interactions that were answered in time. */
export function serviceLevelPercent(queues: readonly Queue[]): number {
  const inTime = queues.reduce((sum, { today }) => sum + today.answeredInTime, 0);
  const all = queues.reduce((sum, { today }) => sum + today.answered + today.abandoned, 0);
  return all === 0 ? 100 : Math.round((100 * inTime) / all);
}
