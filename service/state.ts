/*
 * Creates the in-memory state for one round of the service. A single abort controller marks its
 * end: `reset` aborts it, and the signal goes both to the contact center and to whoever reads
 * `ended`. The state doesn't renew itself, so a listener to that signal has to create the next
 * one.
 */
import type { ServerFeatureTree } from '#shared/service-api/records';
import { type AccountName, type Accounts, createAccounts } from './accounts/accounts';
import { initialFeatures } from './api/features';
import { logoPath } from './api/logo';
import { type ContactCenterState, createContactCenter } from './contact-center/state';
import { Translations } from './localization/translations';
import { Meetings } from './meetings/meetings';
import { Outages } from './outages';
import { Inbox } from './support/inbox';
import { UpdateFeed } from './updates/update-feed';

/** Everything that the routes read and the controls change. It lives in memory, until a reset. */
export interface State {
  readonly origin: string;
  /** Aborted by a reset: whatever runs by itself, like a timer, stops then. */
  readonly ended: AbortSignal;
  reset(): void;
  readonly accounts: Accounts;
  readonly contactCenter: ContactCenterState;
  readonly meetings: Meetings;
  readonly outages: Outages;
  readonly translations: Translations;
  readonly updates: UpdateFeed;
  readonly inbox: Inbox;
  features: ServerFeatureTree;
  /**
   * Overwritten by the sign-in route after each accepted login.
   */
  lastSignedIn: AccountName;
}

export function createState(origin: string, userDataFolder: string): State {
  const life = new AbortController();
  // Made first, because the contact center must work on the same account objects that the routes
  // see.
  const accounts = createAccounts(origin + logoPath);
  return {
    origin,
    ended: life.signal,
    reset: () => life.abort(),
    accounts,
    meetings: new Meetings(),
    contactCenter: createContactCenter(accounts, life.signal, userDataFolder),
    outages: new Outages(),
    translations: new Translations(),
    updates: new UpdateFeed(),
    inbox: new Inbox(),
    features: initialFeatures,
    lastSignedIn: 'user',
  };
}
