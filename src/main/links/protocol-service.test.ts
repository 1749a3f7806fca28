/*
 * Tests the routing of links with the shell, the channels and the system browser replaced by small
 * fakes. The emitter plays the host window's notifications, and setUp builds a service with one
 * registered prefix and returns what it sent and logged. Handling starts only when a test calls
 * start, so each test decides which links have to wait.
 */
import { EventEmitter } from 'node:events';
import { NEVER, Subject } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import type { Logger } from '#shared/logging/prefixed-logger';
import { ProtocolService } from './protocol-service';

const listeners = new EventEmitter();
const opened: string[] = [];
// The mocks are hoisted above the constants. The factories may therefore use listeners and opened
// only inside functions that run later.
vi.mock('../messaging/channels', () => ({
  channels: {
    on: (channel: string, listener: () => void) => listeners.on(channel, listener),
    emit: (channel: string) => listeners.emit(channel),
    event: () => NEVER,
  },
}));
vi.mock('./external-links', () => ({ openExternal: async (url: string) => void opened.push(url) }));
vi.mock('#shell', () => ({
  app: { claimScheme: () => true },
  isBrowserScheme: () => false,
  session: { hasScheme: () => false, onScheme() {} },
}));

beforeEach(() => {
  // The emitter is shared by the whole file; services of earlier tests would otherwise answer the
  // notifications too.
  listeners.removeAllListeners();
  opened.length = 0;
});

class TestProtocolService extends ProtocolService {
  protected startHandlingProtocolEvents(): void {}
}

function setUp(initialArguments: string[] = []) {
  const events: string[] = [];
  const log: string[] = [];
  const write = (...entry: unknown[]) => void log.push(JSON.stringify(entry));
  const window = {
    willNavigate$: new Subject<unknown>(),
    openNew: (_url: string) => {},
    // Keeps the service's handler in openNew, so that a test can play a page that opens a window.
    setNewWindowHandler: (handler: (url: string) => void) => (window.openNew = handler),
  };
  const mainWindowService = {
    withMainWindow: (action: (mainWindow: unknown) => void) => action(window),
    // An event becomes "prefix|payload", so the empty event that means "no link" reads "|".
    ipcSend: (_channel: string, { prefix, payload }: Record<string, string>) => events.push(`${prefix}|${payload}`),
  };
  // Every method of this logger is the same recorder, so no level escapes the check for secrets.
  const logger = new Proxy({} as Logger, { get: () => write });
  const service = new TestProtocolService(initialArguments, mainWindowService as never, {} as never, logger);
  service.initialize();
  // Must follow initialize, which attaches the listener. An emitter does not keep events for
  // later.
  listeners.emit('app:register-protocol', {}, ['orvane']);
  const start = () => listeners.emit('app:protocol-handling-started');
  const stop = () => listeners.emit('app:protocol-handling-stopped');
  return { service, events, log, window, start, stop };
}

// At most two slashes are stripped, so "///x" leaves "/x". The lone "%" of "a%zb" is encoded and
// the text decoded again; "a%zb%zc" has two, fails, and the next argument is taken. In the last
// row nothing qualifies: there is no payload, or the prefix is unknown or differs in case.
test.each([
  [['orvane://a/b?c=d'], 'orvane|a/b?c=d'],
  [['orvane:/x'], 'orvane|x'],
  [['orvane:///x'], 'orvane|/x'],
  [['orvane:x:y'], 'orvane|x:y'],
  [['--orvane:x'], 'orvane|x'],
  [['orvane:a%20b%2Fc'], 'orvane|a b/c'],
  [['orvane:Jos%C3%A9'], 'orvane|José'],
  [['orvane:100%'], 'orvane|100%'],
  [['orvane:a%zb'], 'orvane|a%zb'],
  [['C:\\app.exe', 'orvane:a%zb%zc', 'orvane://x', 'orvane://y'], 'orvane|x'],
  [['orvane', 'orvane:', 'orvane://', 'Orvane:x', 'other:x'], '|'],
])('a start with %j gives the host window %s', (args, event) => {
  const { events, start } = setUp(args);
  start();
  expect(events).toEqual([event]);
});

test('the latest link waits, also through a start without one, and is delivered once', () => {
  const { service, events, start, stop } = setUp(['app', 'orvane:first']);
  service.handle(['orvane:second']);
  // This start has a colon but no link, because "=" can't be part of a scheme, so the second link
  // stays.
  service.handle(['--user-data-path=C:\\data']);
  expect(events).toEqual([]);

  start();
  service.handle(['orvane:third']);
  stop();
  start();
  // The third link is sent at once. By the second start nothing waits any more, hence the empty
  // event.
  expect(events).toEqual(['orvane|second', 'orvane|third', '|']);
});

test('a plugin of the main process gets its links without waiting for the host window', () => {
  const { service, events } = setUp(['app', 'vossa:early']);
  const handlePayload = vi.fn();
  service.registerMainProcessProtocol({ prefix: 'vossa', handlePayload });
  service.handle(['vossa:late']);
  service.handle(['orvane:other']);
  // "early" comes from the initial arguments at the moment of registration, "late" through handle,
  // though handling was never started.
  expect(handlePayload.mock.calls).toEqual([['early'], ['late']]);
  expect(events).toEqual([]);
});

test("where the page wants to go is a link, a processor's address or the system browser's", () => {
  const { service, events, window, start } = setUp();
  const processors = [vi.fn((url: string) => url.includes('taken')), vi.fn((url: string) => url.includes('taken'))];
  for (const [index, processor] of processors.entries())
    service.registerExternalUrlProcessorHandler(`${index}`, processor);
  start();

  for (const url of ['orvane:chat', 'https://taken.example/', 'https://free.example/']) window.openNew(url);
  expect(events).toEqual(['|', 'orvane|chat']);
  // The first processor has already taken the address; the second is asked all the same.
  expect(processors[1]).toHaveBeenCalledWith('https://taken.example/');
  expect(opened).toEqual(['https://free.example/']);

  const preventDefault = vi.fn();
  window.willNavigate$.next({ event: [{ preventDefault }, 'orvane:contacts'] });
  // The navigation is stopped because the application has taken the link itself.
  expect(preventDefault).toHaveBeenCalledOnce();
});

// The values come joined to the switch, as the next argument, in a query and after "#". The last
// argument has no colon, so all of it is read as a prefix, which is logged as unregistered.
test.each([
  [['--access-code=SECRET', '--code-verifier=a:SECRET']],
  [['--access-code', 'SECRET', '-code-verifier', 'SECRET']],
  [['orvane://ststoken?code=SECRET']],
  [['orvane:chat#SECRET', 'page?token=SECRET']],
])('%j leaves no secret in the log', (args) => {
  const { service, log, start } = setUp(args);
  start();
  service.handle(args);
  // Shows that the recorder has caught something; an empty log would pass the next check as well.
  expect(log.join()).toContain('Handle custom protocol event');
  expect(log.join()).not.toContain('SECRET');
});
