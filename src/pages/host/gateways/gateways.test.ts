/*
 * Covers what the gateways do beyond forwarding: the errors before `bootstrap`, the defaults and
 * units of the intervals, and the sign-in and sign-out streams of `CoreGateway`. The gateways are
 * created directly, without Angular's injector.
 */
import { BehaviorSubject, from, Subject } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import type { CoreConfiguration } from '#shared/configuration/entries';
import { ConfigurationGateway } from './configuration-gateway';
import { ContactsGateway } from './contacts-gateway';
import { CoreGateway } from './core-gateway';
import { NotificationsHubGateway } from './notifications-hub-gateway';
import { SharedGateway } from './shared-gateway';

/**
 * Supplies the authentication plugin alone; the cast lets the rest stay missing, which the
 * `desktopState` case below relies on.
 */
function coreGateway(authenticationApi: object): CoreGateway {
  const gateway = new CoreGateway();
  gateway.bootstrap({ authenticationApi, coreApi: {} } as never);
  return gateway;
}

// Each use is wrapped in a function because the getters throw as soon as they are read, before
// `expect` could catch it.
it.each([
  ['coreConfiguration', () => new ConfigurationGateway().apiUrl],
  ['notificationsApi', () => new CoreGateway().notify('ipc:initialized')],
  ['desktopState', () => coreGateway({}).systemDoNotDisturb$],
  ['[ContactsGateway] contactsApiField', () => new ContactsGateway().currentContact$],
  ['notificationsHubApi is not defined', () => new NotificationsHubGateway().getRequestRemoteLogsNotifier()],
  ['sharedPluginApi', () => new SharedGateway().generateAvatar('Robin', 32)],
])('a gateway names what it lacks: %s', (message, use) => {
  expect(use).toThrow(message);
});

// A 0 has to give the default just as a missing value does. The desktop interval stays in seconds,
// hence 5 and not 5,000.
it.each([
  ['idleTimeoutInMs', { idleTimeoutMinutes: 0 }, 180_000],
  ['idleTimeoutInMs', { idleTimeoutMinutes: 5 }, 300_000],
  ['translationPollingIntervalMinutes', {}, 3_600_000],
  ['translationPollingIntervalMinutes', { translationPollingIntervalMinutes: 1 }, 60_000],
  ['desktopStateInterval', { desktopStateIntervalSeconds: 0 }, 5],
] as const)('%s of %j is %i', (name, core, expected) => {
  const gateway = new ConfigurationGateway();
  gateway.bootstrap({}, { core: core as CoreConfiguration });
  expect(gateway[name]).toBe(expected);
});

describe('CoreGateway', () => {
  const [out, signedIn, failed] = ['Not Authenticated', 'Authenticated', 'Authentication Failed'];

  // In the last row "Authenticating" ends the skipped start, so both the failure and the later
  // sign-out are told; in the first row nothing ever ends it.
  it.each([
    { states: [out, out], told: [] },
    { states: [out, out, signedIn, out], told: [out] },
    { states: [failed], told: [failed] },
    { states: [out, 'Authenticating', failed, signedIn, out], told: [failed, out] },
  ])('takes $told of $states for sign-outs', ({ states, told }) => {
    const seen: string[] = [];
    // `from` emits all states during `subscribe`, so `seen` is complete on the next line.
    const state$ = from(states.map((status) => ({ status })));
    coreGateway({ state$ }).notAuthenticated$.subscribe(({ status }) => seen.push(status));
    expect(seen).toEqual(told);
  });

  it('gives the state that is current at each sign-in, and no later one', () => {
    const loggedIn$ = new Subject<boolean>();
    const state$ = new BehaviorSubject('nobody');
    const seen = vi.fn();
    coreGateway({ loggedIn$, state$ }).loggedInState$.subscribe(seen);
    // Not a sign-in, so the state "nobody" must not be reported.
    loggedIn$.next(false);
    for (const user of ['first', 'second']) {
      state$.next(user);
      loggedIn$.next(true);
    }
    // A change of state without a new sign-in has to go unseen.
    state$.next('nobody');
    expect(seen.mock.calls).toEqual([['first'], ['second']]);
  });
});
