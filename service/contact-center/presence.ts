/*
 * Carries an agent's state in the contact center over to the presence that accounts show. The
 * status is worked out once, then set in each account that knows the person.
 */
import { AgentStatus } from '#shared/contact-center/agent-state';
import type { PresenceStatus } from '#shared/service-api/records';
import type { Accounts } from '../accounts/accounts';
import type { Agent } from './center/agent';

const presenceByStatus: Partial<Record<AgentStatus, PresenceStatus>> = {
  [AgentStatus.Available]: 'agent_available',
  [AgentStatus.AcceptInternalCalls]: 'agent_available',
  [AgentStatus.BusyOnCall]: 'agent_oncall',
  [AgentStatus.BusyDialingOut]: 'agent_oncall',
};

/** To the agent's own account, and to all that have the agent as a contact. */
export function publishPresence(accounts: Accounts, { person, isLoggedOn, state }: Agent): void {
  // A logged-on agent whose status is not in the table, such as `BusyWrappingUp`, shows as
  // `agent_busy`. Without a logon the status is not looked at.
  const status = isLoggedOn ? (presenceByStatus[state.status] ?? 'agent_busy') : 'online';
  for (const account of Object.values(accounts)) {
    const known = [account.contact, ...account.roster].find(({ id }) => id === person.id);
    // Accounts that already show this status are skipped, so a repeated state event sets nothing
    // again.
    if (known && known.presence?.status !== status) account.setPresence(person.id, { status });
  }
}
