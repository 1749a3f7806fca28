/*
 * Runs the analytics service with its real factory, providers and change service, while the
 * gateways, the router and the vendors' globals are played by the test. stage() configures the
 * services and signIn() takes a user through the loading of the scripts. What reaches a vendor is
 * noted in one list, which since() returns and empties, so each expectation covers just the calls
 * made after the one before it.
 */
import { TestBed } from '@angular/core/testing';
import { NavigationEnd, Router } from '@angular/router';
import { BehaviorSubject, Subject } from 'rxjs';
import { afterEach, expect, it } from 'vitest';
import { FakeBridge } from '../../testing/fake-bridge';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { ContactsGateway } from '../gateways/contacts-gateway';
import { CoreGateway } from '../gateways/core-gateway';
import { AnalyticProviderFactory } from './analytic-provider-factory';
import { AnalyticsChangesService } from './analytics-changes-service';
import { AnalyticsService } from './analytics-service';

/**
 * The keys are the names of the globals as the providers look them up, hence the capital in
 * Appcues. The same keys appear in the scripts' addresses, which is how signIn() finds the vendor
 * of a script.
 */
const methods = {
  heap: ['identify', 'addUserProperties'],
  Appcues: ['identify', 'page'],
  pendo: ['initialize', 'identify', 'updateOptions', 'track'],
};
type Vendor = keyof typeof methods;

/**
 * Vendors not named here are configured as well, but switched off.
 */
function stage(...enabled: Vendor[]) {
  const service = (name: Vendor) => ({
    isEnabled: enabled.includes(name),
    scriptUrl: `https://cdn.example/${name}/{id}`,
  });
  const analyticsConfig = {
    accountGuidClaim: 'guid',
    heap: service('heap'),
    appcues: service('Appcues'),
    pendo: { ...service('pendo'), apiKey: 'key', fakeBaseUrl: 'https://desktop.example/' },
  };
  const bridge = new FakeBridge();
  // Behavior subjects, because the service subscribes only after the scripts have loaded and must
  // still find the latest state and contact.
  const loggedInState$ = new BehaviorSubject({});
  const currentContact$ = new BehaviorSubject({});
  const language$ = new BehaviorSubject('en-US');
  const router = { url: '/main', events: new Subject() };
  TestBed.configureTestingModule({
    providers: [
      bridge.providers,
      { provide: ConfigurationGateway, useValue: { analyticsConfig, productInformation: { shortName: 'Orvane' } } },
      { provide: CoreGateway, useValue: { loggedInState$, language$ } },
      { provide: ContactsGateway, useValue: { currentContact$ } },
      { provide: Router, useValue: router },
    ],
  });
  // Builds the providers and lets Pendo read local storage, so a test that needs a stored Appcues
  // user has to set it before calling stage().
  TestBed.inject(AnalyticProviderFactory).initialize();
  const analytics = TestBed.inject(AnalyticsService);
  const calls: [string, ...unknown[]][] = [];

  /** Signs in, and plays the vendors' scripts. */
  async function signIn(id: string, guid: unknown = 'account-1', broken?: Vendor) {
    loggedInState$.next({ claims: { guid } });
    currentContact$.next({ id, legacyId: `${id}-7` });
    analytics.initialize();
    // The list is copied first, as document.scripts is live and shrinks with each script.remove().
    for (const script of [...document.scripts]) {
      // Splitting at the slashes gives the scheme, an empty part, the host and then the vendor at
      // index 3.
      const vendor = script.src.split('/')[3] as Vendor;
      const spies = methods[vendor].map((name) => [
        name,
        (...args: unknown[]) => calls.push([`${vendor}.${name}`, ...args]),
      ]);
      // Replaces the queueing stub, as a real script would. Calls noted by the stub until now are
      // not replayed, so they do not show up in since(). A broken vendor keeps whatever global it
      // had.
      if (vendor !== broken) Reflect.set(globalThis, vendor, Object.fromEntries(spies));
      script.dispatchEvent(new Event(vendor === broken ? 'error' : 'load'));
      script.remove();
    }
    // A timer fires after the pending promise callbacks, so load() has settled and the chains
    // behind it have run when signIn() returns.
    await new Promise((resolve) => setTimeout(resolve));
  }
  const changes = TestBed.inject(AnalyticsChangesService);
  return { analytics, changes, signIn, since: () => calls.splice(0), language$, currentContact$, router, ...bridge };
}

afterEach(() => {
  // The loaders keep a global that exists already, so spies left behind would go on recording for
  // the former test.
  for (const vendor of Object.keys(methods)) Reflect.deleteProperty(globalThis, vendor);
  localStorage.clear();
});

it('loads no script of a service that is switched off', () => {
  stage('pendo').analytics.initialize();
  expect([...document.scripts].map(({ src }) => src)).toEqual(['https://cdn.example/pendo/key']);
  // Nobody signs in here, so the script is taken out by hand; otherwise the next signIn() would
  // find it too.
  document.scripts[0]?.remove();
});

it('tells of changed roles, features and languages, and of nothing that stays the same', async () => {
  const { signIn, since, changes, language$, currentContact$ } = stage('heap');
  await signIn('robin');
  expect(since()[0]).toEqual(['heap.identify', 'robin-7']);

  // Both orders make the same set, so only the first is told.
  for (const features of [
    ['a', 'b'],
    ['b', 'a'],
  ])
    changes.updateFeatures(features);
  for (const role of ['agent', 'agent']) changes.updateRole(role, true);
  changes.updateRole('supervisor', false);
  // Another presence with the same id is the same user and must not lead to a new identify.
  currentContact$.next({ id: 'robin', presence: 'away' });
  language$.next('de-DE');
  // The features appear twice because the new role repeats them. The second "agent", the removal
  // of an absent supervisor and the changed presence add nothing.
  expect(since().map(([, properties]) => properties)).toEqual([
    { user_features: 'a, b' },
    { user_roles: 'agent' },
    { user_features: 'a, b' },
    { user_language: 'de-DE' },
  ]);
});

it('gives Pendo the route without its query, and events as texts and flags', async () => {
  // Matches legacy id robin-7 with the prefix that Appcues ids get, which is what sets
  // udt_user_was_in_appcues below.
  localStorage.setItem('apc_user_id', 'kessa_client_robin-7');
  const { signIn, since, changes, router } = stage('pendo');
  changes.trackEvent('too early');
  await signIn('robin');
  const [call, options] = since()[0] as [string, { location: { setUrl(): string } }];
  expect([call, options]).toMatchObject([
    'pendo.initialize',
    { visitor: { id: 'robin', udt_user_was_in_appcues: true }, account: { id: 'account-1' }, excludeAllText: true },
  ]);

  router.events.next(new NavigationEnd(1, '/', '/chat/123?code=secret'));
  // setUrl was handed over before the navigation, so this also shows that it reads the route when
  // called and not when created.
  expect(options.location.setUrl()).toBe('https://desktop.example/chat/123');
  changes.trackEvent('sent', { text: 'a', count: 2, flag: true, nested: {} });
  // The count of 2 becomes a text and the nested object is dropped. The event tracked before the
  // sign-in is missing too, as nobody was subscribed then.
  expect(since()).toEqual([['pendo.track', 'sent', { text: 'a', count: '2', flag: true }]]);
});

it('stops at the sign-out, and tells of the next user without anything of the first', async () => {
  localStorage.setItem('apc_user_id', 'kessa_client_robin-7');
  const { signIn, since, changes, analytics, logger } = stage('Appcues', 'pendo');
  await signIn('robin');
  changes.updateRole('agent', true);
  since();
  analytics.dispose();
  changes.trackEvent('signed out');
  expect(since()).toEqual([]);

  // The number 42 is no valid account, so the identity goes out without one and the claim is
  // logged.
  await signIn('sam', 42);
  const calls = since();
  expect(calls).toContainEqual(['pendo.identify', { visitor: expect.objectContaining({ id: 'sam' }) }]);
  // Pendo was initialized for robin and is only told to identify sam. The stored Appcues id is
  // still robin's and does not match sam-7, so the flag is left out.
  expect(JSON.stringify(calls)).not.toMatch(/robin|agent|was_in_appcues|initialize/);
  expect(logger.warn).toHaveBeenCalledWith(expect.stringContaining('Account GUID'), { type: 'number', value: 42 });
});

it('goes on with the other services when a script does not load', async () => {
  const { signIn, since, logger } = stage('heap', 'Appcues');
  await signIn('robin', 'account-1', 'heap');
  // One failure is logged twice: by the provider whose script failed, and by the service whose
  // chain it ended.
  expect(logger.error.mock.calls.map(([message]) => message)).toEqual([
    '[HeapAnalyticProvider] load script error',
    '[AnalyticsService] Pipe error',
  ]);
  expect(since()).toContainEqual(['Appcues.identify', 'kessa_client_robin-7', { kessa_client_app_features: '' }]);
});
