/*
 * Tests how XmppConnectionApi replaces connections, with fake sockets and fake time. connect
 * starts the API, makes the first socket ready and returns what a test needs to cause a change of
 * network or a sleep. FakeSocket.all holds the sockets in the order they were opened, so its
 * length tells how often the API has connected.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, of, Subject } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { CORE_API, PLUGIN_CONFIGURATIONS } from '../registry/plugin-context';
import { collect } from '../testing/plugin-stage';
import { XmppConnectionApi } from './xmpp-connection-api';

/**
 * Nothing calls onopen here, so no greeting is sent. close is a bare mock that does not trigger
 * onclose; a test calls that itself to end a connection.
 */
class FakeSocket {
  static readonly all: FakeSocket[] = [];
  onmessage = (_message: { data: string }) => {};
  onclose = (_end: { code: number }) => {};
  readonly close = vi.fn();

  constructor() {
    FakeSocket.all.push(this);
  }

  push(event: object): void {
    this.onmessage({ data: JSON.stringify(event) });
  }
}

const message = (id: string, text = 'Hello') => ({ type: 'message', message: { id, text } });
const presence = { type: 'presence', contactId: 'amara' };

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('WebSocket', FakeSocket);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  // The array is static and would otherwise carry its sockets into the next test, where index 0
  // must be the first one.
  FakeSocket.all.length = 0;
});

function connect() {
  const isOnline$ = new BehaviorSubject(true);
  const localTimeChanged$ = new Subject<number>();
  const authentication = {
    registerT1Scopes() {},
    login$: of(),
    loggedIn$: of(true),
    // The token comes synchronously, so the first socket exists as soon as start returns.
    getCachedT1AuthorizedHttpClient: () => ({ authorizator: { tryGetToken: () => of({ accessToken: 'token' }) } }),
  };
  // A rule without attemptNumber applies to every attempt, so each retry waits 1000 ms.
  const entry = { core: { apiUrl: 'https://api.test' }, plugin: { reconnectDelays: [{ delay: 1000 }] } };
  TestBed.configureTestingModule({
    providers: [
      { provide: AuthenticationPluginApi, useValue: authentication },
      { provide: PLUGIN_CONFIGURATIONS, useValue: { xmppConnection: entry } },
      {
        provide: CORE_API,
        useValue: { logger: { warn() {} }, networkService: { isOnline$ }, desktopState: { localTimeChanged$ } },
      },
    ],
  });
  const api = TestBed.inject(XmppConnectionApi);
  const events = collect(api.events$);
  const statuses = collect(api.status$);
  api.start();
  const first = FakeSocket.all[0] as FakeSocket;
  first.push({ type: 'ready' });
  // Drops the first 'ready' from the events only. The statuses keep their start, which is why the
  // expectations begin with 'Disconnected', 'Connected'.
  events.length = 0;
  // The API ignores an online state until it has seen an offline one, so false has to come first.
  const flap = () => {
    for (const isOnline of [false, true]) isOnline$.next(isOnline);
  };
  return { first, events, statuses, flap, sleep: () => localTimeChanged$.next(8 * 3_600_000) };
}

test.each(['flap', 'sleep'] as const)(
  'after a %s, a connection that has not failed serves until the next one does',
  (cause) => {
    const { first, events, statuses, ...causes } = connect();
    causes[cause]();
    const next = FakeSocket.all[1] as FakeSocket;
    // The old socket still serves here, as the new one has not sent anything yet.
    first.push(message('a'));
    next.push({ type: 'ready' });
    next.push(message('a'));
    for (const socket of [first, next]) socket.push(message('b'));
    for (const socket of [next, first]) socket.push(presence);
    // The second 'a' is dropped because the first socket already told it. 'b' comes from the
    // replaced socket, hence the additional 'ready' behind it. Of the two presences only that of
    // the newer socket passes.
    expect(events).toEqual([message('a'), { type: 'ready' }, message('b'), { type: 'ready' }, presence]);
    next.push(message('a', 'Changed'));
    expect(events.at(-1)).toEqual(message('a', 'Changed'));

    // The end of a replaced connection is no failure: no third socket is opened, and the status
    // stays as it was.
    first.onclose({ code: 1006 });
    vi.advanceTimersByTime(60_000);
    expect(FakeSocket.all).toHaveLength(2);
    // Sent again, as after a change.
    next.push(message('a'));
    expect(events.at(-1)).toEqual(message('a'));
    expect(statuses).toEqual(['Disconnected', 'Connected']);
  },
);

test('a message that was sent into a cut still comes, and what it says of its conversation is asked for anew', () => {
  const { first, events, flap } = connect();
  flap();
  FakeSocket.all[1]?.push({ type: 'ready' });
  first.push(message('late'));
  expect(events).toEqual([{ type: 'ready' }, message('late'), { type: 'ready' }]);
  // After this minute the replaced connection loses its last subscriber, which closes its socket.
  vi.advanceTimersByTime(60_000);
  expect(first.close).toHaveBeenCalled();
});

test('a wake-up before the network is back tries again until it is', () => {
  const { statuses, sleep } = connect();
  sleep();
  // The attempt fails before its first event, so the status falls to 'Disconnected' until the
  // third socket is ready.
  FakeSocket.all[1]?.onclose({ code: 1006 });
  vi.advanceTimersByTime(1000);
  FakeSocket.all[2]?.push({ type: 'ready' });
  expect(statuses).toEqual(['Disconnected', 'Connected', 'Disconnected', 'Connected']);
});

const alive = { type: 'alive' };

test('a connection that no longer says that it lives serves until the next one does, whatever the clock is set to', () => {
  const { first, events, statuses } = connect();
  first.push(alive);
  vi.advanceTimersByTime(24_000);
  first.push(alive);
  // Setting the clock back by an hour must not lengthen or shorten the wait, which restarted with
  // the second 'alive'. 24 seconds later it still runs, and one more second ends it.
  vi.setSystemTime(Date.now() - 3_600_000);
  vi.advanceTimersByTime(24_000);
  expect(FakeSocket.all).toHaveLength(1);
  vi.advanceTimersByTime(1000);
  events.length = 0;
  first.push(message('a'));
  for (const event of [{ type: 'ready' }, alive]) FakeSocket.all[1]?.push(event);
  expect(events).toEqual([message('a'), { type: 'ready' }, alive]);
  expect(statuses).toEqual(['Disconnected', 'Connected']);
});

test('a service that stalls is asked for another connection only until it goes on', () => {
  const { first, statuses } = connect();
  first.push(alive);
  // The second socket is opened after 25 seconds of silence and has 20 seconds to send something,
  // so the attempt times out at 45 and not at 44.
  vi.advanceTimersByTime(44_000);
  expect(statuses).toEqual(['Disconnected', 'Connected']);
  vi.advanceTimersByTime(1000);
  expect(statuses).toEqual(['Disconnected', 'Connected', 'Disconnected']);
  // This ends the retries and restarts the wait for silence, so the 20 seconds that follow open no
  // third socket. The first was not closed, the second once, by its timeout.
  first.push(alive);
  vi.advanceTimersByTime(20_000);
  expect(statuses.at(-1)).toBe('Connected');
  expect(FakeSocket.all.map(({ close }) => close.mock.calls.length)).toEqual([0, 1]);
});

// The wait for silence begins with an 'alive', so without one it does not run at all.
test('a service that never says that its connection lives keeps it', () => {
  connect();
  vi.advanceTimersByTime(600_000);
  expect(FakeSocket.all).toHaveLength(1);
});
