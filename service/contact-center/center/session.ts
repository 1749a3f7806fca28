import { randomBytes, randomUUID } from 'node:crypto';
import type { Acknowledgement, HubEvents, HubMessage, HubName } from '#shared/contact-center/hubs';
import type { Agent } from './agent';

export type HubEvent<Hub extends HubName> = keyof HubEvents[Hub] & string;
type ArgumentsOf<Hub extends HubName, Event extends HubEvent<Hub>> = HubEvents[Hub][Event] & unknown[];

/** Longer than a connection may be cut and still get what it missed. */
const patienceMs = 45_000;

/** From an agent's sign-in to its end. Events reach the client that registered last; without one they are lost. */
export class Session {
  readonly id = randomUUID();
  lastHeardAt = Date.now();
  lastAcknowledgement?: Acknowledgement;
  client?: { send(message: HubMessage): void };
  private readonly unanswered = new Set<(answer?: Acknowledgement) => void>();

  constructor(
    readonly agent: Agent,
    readonly cookie = `JSESSIONID=${randomBytes(16).toString('hex')}`,
  ) {}

  tell<Hub extends HubName, Event extends HubEvent<Hub>>(hub: Hub, event: Event, ...args: ArgumentsOf<Hub, Event>) {
    this.client?.send({ H: hub, M: event, A: args });
  }

  /** For the events that the client answers with `done`. Gives nothing when that never comes. */
  ask<Hub extends HubName, Event extends HubEvent<Hub>>(hub: Hub, event: Event, ...args: ArgumentsOf<Hub, Event>) {
    return new Promise<Acknowledgement | undefined>((resolve) => {
      if (!this.client) return resolve(undefined);
      const settle = (answer?: Acknowledgement) => {
        clearTimeout(impatience);
        this.unanswered.delete(settle);
        resolve(answer);
      };
      const impatience = setTimeout(settle, patienceMs).unref();
      this.unanswered.add(settle);
      this.tell(hub, event, ...args);
    });
  }

  /** An acknowledgement names no event: it is for the oldest that waits. False when none does. */
  acknowledge(answer: Acknowledgement): boolean {
    const [settle] = this.unanswered;
    if (!settle) return false;
    this.lastAcknowledgement = answer;
    settle(answer);
    return true;
  }

  /** What the former client left unanswered stays so. */
  changeClient(client: Session['client']): void {
    if (client === this.client) return;
    this.client = client;
    for (const settle of this.unanswered) settle();
  }
}
