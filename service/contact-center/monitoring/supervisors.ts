/*
 * Decides who may use the monitoring, by session, permission or delegation token. A refusal is
 * thrown, so a caller that gets past a check may go on. Nothing is remembered of earlier checks,
 * so an ended session or a withdrawn permission counts from the next call.
 */
import { randomBytes } from 'node:crypto';
import { type SupervisorPermission, supervisorPermissions } from '#shared/contact-center/queue-monitoring';
import { UserScope } from '#shared/contact-center/session';
import { Refusal } from '../../http/refusal';
import type { Agent } from '../center/agent';
import type { Center } from '../center/center';
import type { Session } from '../center/session';

/** All three of a supervisor's services lie below it. */
export const monitoringPath = '/monitoring';

/**
 * Every scope but that of a plain agent counts as a supervisor's.
 */
export const isSupervisor = ({ scope }: Agent) => scope !== UserScope.Agent;

/** Who may watch the center, and how closely. */
export class Supervisors {
  permissions: readonly SupervisorPermission[] = supervisorPermissions;
  /**
   * Held weakly, so a token doesn't keep its session in memory.
   */
  private readonly delegationTokens = new WeakMap<Session, string>();

  constructor(private readonly center: Center) {}

  authorize(sessionId: unknown): Session {
    const session = this.center.sessionOf(sessionId);
    if (!session) throw new Refusal(401, 'That is no session of the contact center.');
    if (!isSupervisor(session.agent)) throw new Refusal(403, 'That is for supervisors only.');
    return session;
  }

  require(permission: SupervisorPermission): void {
    if (!this.permissions.includes(permission)) throw new Refusal(403, `That needs the permission "${permission}".`);
  }

  /** Good for the assist page only, and as long as the session. */
  delegate(session: Session): string {
    // A session gets one token and keeps it: 24 random bytes, which make 32 characters.
    const token = this.delegationTokens.get(session) ?? randomBytes(24).toString('base64url');
    this.delegationTokens.set(session, token);
    return token;
  }

  authorizeDelegate(token: string | undefined): void {
    // The check for a token must come first: undefined would equal what the map gives for a
    // session that has none. Only the center's current sessions are searched, so a token ends with
    // its session.
    const isValid = token && this.center.sessions.some((session) => this.delegationTokens.get(session) === token);
    if (!isValid) throw new Refusal(401, 'That is no valid delegation token.');
  }
}
