import { ApplicationInitStatus, ErrorHandler, type Provider, provideAppInitializer } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, type Observable, of, Subject } from 'rxjs';
import { afterEach, expect, it, vi } from 'vitest';
import { FakeBridge } from '../../testing/fake-bridge';
import { HostDesktopStateService } from '../desktop-state/host-desktop-state-service';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { ContactsGateway } from '../gateways/contacts-gateway';
import { CoreGateway } from '../gateways/core-gateway';
import { HostProtocolService } from '../links/host-protocol-service';
import { LocationService } from '../navigation/location-service';
import { StartupNavigationService } from '../navigation/startup-navigation-service';
import { afterInitializers } from './after-initializers';
import { registerApplicationIdle } from './application-idle';
import { connectSources } from './content-security-policy';
import { logDeviceAndUserInformation } from './device-and-user-log';
import { announceQuit, handleLinksAfterStartupPages, leaveOnSignOut } from './reactions';

function run(step: () => void, ...services: [unknown, object][]) {
  const bridge = new FakeBridge();
  const fakes = services.map(([provide, useValue]): Provider => ({ provide, useValue }));
  TestBed.configureTestingModule({ providers: [bridge.providers, fakes] });
  TestBed.runInInjectionContext(step);
  return bridge;
}

afterEach(() => void vi.useRealTimers());

it('runs the hooks in order after the initialisers; a failing step ends its own hook only', async () => {
  const done: unknown[] = [];
  const failure = new Error('Broken');
  TestBed.configureTestingModule({
    providers: [
      { provide: ErrorHandler, useValue: { handleError: (error: unknown) => done.push(error) } },
      afterInitializers(() => {
        done.push('first');
        throw failure;
      }),
      afterInitializers(() => done.push('second')),
      provideAppInitializer(() => Promise.resolve().then(() => void done.push('initialiser'))),
    ],
  });
  await TestBed.inject(ApplicationInitStatus).donePromise;
  expect(done).toEqual(['initialiser', 'first', failure, 'second']);
});

it('is idle after a long time without the focus, and at once when the user has left', () => {
  vi.useFakeTimers();
  const activity = new BehaviorSubject('active');
  const focus = new BehaviorSubject('blurred');
  const seen: boolean[] = [];
  const since = () => seen.splice(0);
  run(
    registerApplicationIdle,
    [HostDesktopStateService, { desktopActivityState$: activity, windowFocusState$: focus }],
    [ConfigurationGateway, { idleTimeoutInMs: 1000 }],
    [CoreGateway, { registerPluginIdle: (idle$: Observable<boolean>) => idle$.subscribe((idle) => seen.push(idle)) }],
  );
  for (const state of ['locked', 'idle', 'active']) activity.next(state);
  expect(since()).toEqual([false, true, false]);

  for (const state of ['focused', 'blurred', 'focused', 'blurred']) {
    vi.advanceTimersByTime(999);
    focus.next(state);
  }
  expect(since()).toEqual([]);
  vi.advanceTimersByTime(1000);
  focus.next('focused');
  expect(since()).toEqual([true, false]);
});

it.each([
  ['Not Authenticated', 'sign-in screen'],
  ['Authentication Failed', 'failure screen'],
])('the status "%s" stops links, leads to the %s and resets the counters', (status, screen) => {
  const done: string[] = [];
  run(
    leaveOnSignOut,
    [CoreGateway, { notAuthenticated$: of({ status }), notify: (type: string) => done.push(type) }],
    [HostProtocolService, { stopHandlingProtocolEvents: () => done.push('links stopped') }],
    [
      LocationService,
      {
        navigateToAuthentication: () => done.push('sign-in screen'),
        navigateToAuthenticationFailed: () => done.push('failure screen'),
      },
    ],
  );
  expect(done).toEqual(['links stopped', screen, 'app:reset-notifications']);
});

it.each([
  ['mailto:robin@example.com', []],
  ['https://example.com', [['app:before-quit']]],
])('unloading while a link to %s has the focus publishes %j', (href, published) => {
  const notify = vi.fn();
  run(announceQuit, [CoreGateway, { notify }]);
  document.body.appendChild(Object.assign(document.createElement('a'), { href })).focus();
  window.dispatchEvent(new Event('beforeunload'));
  expect(notify.mock.calls).toEqual(published);
});

it('starts handling links after the latest run of the start-up pages only', () => {
  const settingsReady$ = of(undefined, undefined);
  const runs = [new Subject<void>(), new Subject<void>()];
  const waiting = [...runs];
  const startHandlingProtocolEvents = vi.fn();
  run(
    handleLinksAfterStartupPages,
    [CoreGateway, { settingsReady$ }],
    [StartupNavigationService, { navigateAndWaitForCompletion: () => waiting.shift() }],
    [HostProtocolService, { startHandlingProtocolEvents }],
  );
  runs[0]?.next();
  expect(startHandlingProtocolEvents).not.toHaveBeenCalled();
  runs[1]?.next();
  expect(startHandlingProtocolEvents).toHaveBeenCalledOnce();
});

it('logs the device and the user, without name or address, at start and after a rotation', () => {
  const notification$ = new Subject<object>();
  const user = { id: '1', jid: 'j', pbxEnabled: true, messagingEnabled: false };
  const contacts = [of(), of({ ...user, displayName: 'Robin' })];
  const { logger } = run(
    logDeviceAndUserInformation,
    [CoreGateway, { notification$ }],
    [ContactsGateway, { getCurrentContactOnce: () => contacts.shift() }],
  );
  for (const type of ['toast', 'logger:logs-rotated']) notification$.next({ type });

  expect(logger.system.mock.calls.map(([text]) => text)).toEqual([
    '[Device Information] Start',
    '[Device Information] Rotation',
  ]);
  expect(logger.info.mock.calls.map(([, data]) => data)).toEqual([{}, { loggedInUser: user }]);
});

it.each([
  ['https://api.corp.example/v1', {}, ['api.corp.example', '*.corp.example:*']],
  ['https://corp.example', { socket: ['wss://*.pbx.example:*'] }, ['corp.example', '*.pbx.example:*']],
  ['https://corp.example', { vendor: { isEnabled: false, url: 'https://vendor.example' } }, ['corp.example']],
  ['https://10.0.0.1:8443', { a: 'https://x.example; script-src *', b: 'orvane://token' }, ['10.0.0.1:8443']],
])('with the service at %s and the settings %j the page may connect to %j', (apiUrl, plugin, hosts) => {
  const sources = connectSources({ core: { core: { apiUrl }, plugin } } as never);
  expect(sources).toEqual(hosts.flatMap((host) => [`https://${host}`, `wss://${host}`]));
});
