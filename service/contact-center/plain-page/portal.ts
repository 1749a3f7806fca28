import { randomBytes } from 'node:crypto';
import type { Agent } from '../center/agent';

export const signInRoads = ['sts', 'sso', 'ucode'] as const;
export type SignInRoad = (typeof signInRoads)[number];

export const agentPageHost = 'agent.orvane.localhost';
export const portalPath = '/portal';

/** @param origin The service's. */
export const agentPageOrigin = (origin: string) => `http://${agentPageHost}:${new URL(origin).port}`;

const newSecret = () => randomBytes(16).toString('hex');

/** What the administrative portal knows of those who sign in outside the desktop. */
export class Portal {
  /** The `state` of each sign-in that has begun, by its cookie. */
  private readonly begun = new Map<string, string>();
  private readonly codes = new Map<string, { road: SignInRoad; agent: Agent; state?: string }>();
  private readonly signedIn = new Map<string, Agent>();

  begin() {
    const [cookie, state] = [`SESSION=${newSecret()}`, newSecret()];
    this.begun.set(cookie, state);
    return { cookie, state };
  }

  issueCode(road: SignInRoad, agent: Agent, state?: string): string {
    const code = newSecret();
    this.codes.set(code, { road, agent, state });
    return code;
  }

  /** A code is good once, and on its own road. */
  redeem(road: SignInRoad, code = '', state?: string): Agent | undefined {
    const issued = this.codes.get(code);
    this.codes.delete(code);
    return issued?.road === road && issued.state === state ? issued.agent : undefined;
  }

  /** Only for the browser that began the sign-in. It gets a new cookie. */
  complete(formerCookie = '', code?: string, state?: string) {
    const agent = state && this.begun.get(formerCookie) === state ? this.redeem('sts', code, state) : undefined;
    if (!agent) return undefined;
    this.begun.delete(formerCookie);
    const cookie = `SESSION=${newSecret()}`;
    this.signedIn.set(cookie, agent);
    return { cookie, agent };
  }

  agentOf(cookie = ''): Agent | undefined {
    return this.signedIn.get(cookie);
  }
}
