/*
 * Holds the sample meetings and the logins to the meeting history, all in memory. A login takes
 * two steps: historyLoginUrl issues a ticket inside an address, and redeem trades it for the
 * account, for which signIn then opens a session. Sessions and tickets are lost when the process
 * ends.
 */
import { randomUUID } from 'node:crypto';
import { localMeetingHost } from '#shared/service-api/local-service';
import type { Meeting } from '#shared/service-api/records';
import type { Account } from '../accounts/account';
import { people } from '../accounts/people';

export const historyLoginPath = '/AccountManager/Login.aspx';

const halfHourMs = 30 * 60_000;

function meeting(code: string, title: string, { displayName }: { displayName: string }, inHours: number): Meeting {
  // Rounds the present up to a half hour, then adds whole hours, as two half hours each. At 10:10
  // an inHours of 2 gives 12:30, and -26 gives 8:30 on the day before.
  const start = Math.ceil(Date.now() / halfHourMs) * halfHourMs + inHours * 2 * halfHourMs;
  return {
    url: `https://${localMeetingHost}/${code}`,
    title,
    organizer: displayName,
    startsAt: new Date(start).toISOString(),
  };
}

/** Every account is invited to the same meetings. */
export class Meetings {
  /**
   * The times are worked out once, when the instance is made, and do not move on with the clock.
   */
  readonly upcoming = [
    meeting('123-456-789', 'Design review', people.amara, 0),
    meeting('204-816-377', 'Quarterly budget', people.kenji, 2),
    meeting('standup', 'Team stand-up', people.lucia, 24),
  ];
  readonly past = [
    { ...meeting('551-902-468', 'Office network', people.jonas, -26), recording: 'office_network.mp3' },
    { ...meeting('730-115-942', 'Contract handover', people.elena, -73), recording: undefined },
  ];
  /** The values of the cookie by which the history's pages know their user. */
  readonly sessions = new Map<string, Account>();
  private readonly tickets = new Map<string, Account>();

  withCode(code: string): Meeting | undefined {
    return [...this.upcoming, ...this.past].find(({ url }) => new URL(url).pathname === `/${code}`);
  }

  historyLoginUrl(account: Account): string {
    const ticket = randomUUID();
    this.tickets.set(ticket, account);
    return `https://${localMeetingHost}${historyLoginPath}?ticket=${ticket}`;
  }

  /** Good for once. */
  redeem(ticket: string): Account | undefined {
    const account = this.tickets.get(ticket);
    // Removing the ticket makes a second attempt with it yield undefined.
    this.tickets.delete(ticket);
    return account;
  }

  /** @returns The values of Set-Cookie that open a session. */
  signIn(account: Account): string[] {
    const session = randomUUID();
    this.sessions.set(session, account);
    // The first cookie holds the key into sessions, and HttpOnly hides it from page scripts; the
    // second stays readable to them.
    return [`aat=${session}; Path=/; Secure; HttpOnly`, `userCache=${account.contact.id}; Path=/; Secure`];
  }
}
