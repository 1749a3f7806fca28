/*
 * Sets up a test's surroundings for the supervisor modules: a fake host, fake hub connections and
 * fake timers. Creating a stage configures the test bed and begins a session; code that then opens
 * a hub gets a fake connection, which the stage records. The test plays the server by answering
 * the start, pushing items into streams and raising events. It then calls `pass` so that timers
 * run and the views are drawn.
 */
import type { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTransloco, TranslocoService } from '@jsverse/transloco';
import { BehaviorSubject, NEVER, of, Subject } from 'rxjs';
import { vi } from 'vitest';
import texts from '../../../../shared/translations/host/en-US.json?raw';
import { CORE_API } from '../../registry/plugin-context';
import { TranscriptsApi } from '../../transcripts/transcripts-api';
import { MonitoringFeature } from '../features-service';
import { CcAuthenticationService } from '../host-services';
import { HubConnectionFactory, type HubOptions } from '../hub/hub-connection-factory';
import { SwitchSessionService } from '../switch-session-service';

type Listener = (value?: unknown) => void;

/** A hub's connection, on which a test decides what happens. */
export class FakeConnection {
  state = 'Connecting';
  /**
   * In the order of the calls, for a test to check what was sent.
   */
  readonly invocations: [method: string, payload: unknown][] = [];
  /** By name and arguments, as "WaitingInteractions 1 40". */
  readonly streams = new Map<string, Subject<unknown>>();
  /**
   * Holds one listener for each event; registering another replaces it.
   */
  private readonly listeners = new Map<string, Listener>();
  /**
   * The two ends of the promise from the latest `start`, kept so that `answer` can settle it
   * later.
   */
  private starting?: { resolve(): void; reject(error: Error): void };

  constructor(readonly options: HubOptions) {}

  on = (event: string, listener: Listener) => this.listeners.set(event, listener);
  onclose = (listener: Listener) => this.on('close', listener);
  onreconnecting = (listener: Listener) => this.on('reconnecting', listener);
  onreconnected = (listener: Listener) => this.on('reconnected', listener);
  invoke = async (method: string, payload: unknown) => void this.invocations.push([method, payload]);
  /**
   * Reports the close without an error, as a wanted stop.
   */
  stop = async () => this.raise('close');

  start(): Promise<void> {
    // Stays pending until the test calls `answer`, so a test can also look at the time of
    // connecting.
    return new Promise((resolve, reject) => {
      this.starting = { resolve, reject };
    });
  }

  stream(...call: unknown[]) {
    // The same call gets the same subject again, so a test's reference to it outlives a new
    // subscription. Items are not replayed: what is pushed while nobody subscribes is lost.
    const items = this.streams.get(call.join(' ')) ?? new Subject();
    this.streams.set(call.join(' '), items);
    return {
      subscribe(observer: object) {
        const subscription = items.subscribe(observer);
        // Disposing ends the subscription, after which `followed` no longer names the stream
        // unless another follower remains.
        return { dispose: () => subscription.unsubscribe() };
      },
    };
  }

  /** Ends the start; with an error, it fails. */
  answer(error?: Error): void {
    // The state is set before the promise settles, so whoever awaited the start already sees the
    // new one.
    this.state = error ? 'Disconnected' : 'Connected';
    if (error) this.starting?.reject(error);
    else this.starting?.resolve();
  }

  raise(event: string, value?: unknown): void {
    // The state changes before the listener runs. Each event other than these two, including a
    // message from the hub, leaves the connection "Connected".
    this.state = { close: 'Disconnected', reconnecting: 'Reconnecting' }[event] ?? 'Connected';
    this.listeners.get(event)?.(value);
  }

  /** The streams that somebody follows now. */
  get followed(): string[] {
    // Streams stay in the map after their followers leave, so only the observed ones count.
    return [...this.streams].filter(([, items]) => items.observed).map(([call]) => call);
  }
}

/** The host around the supervisor modules, with a session, and with time in the test's hands. */
export class SupervisorStage {
  readonly connections: FakeConnection[] = [];
  /**
   * Stands in for the host's storage, as a map has the `get` and `set` that the modules call. A
   * test can fill it beforehand or read it afterwards.
   */
  readonly storage = new Map<string, unknown>();
  readonly isOnline$ = new BehaviorSubject(true);
  /**
   * All monitoring features are on at first; a test emits a shorter list to switch some off.
   */
  readonly features$ = new BehaviorSubject(Object.values(MonitoringFeature).map((name) => `cca.newMonitoring.${name}`));
  readonly toasts: string[] = [];
  readonly transcripts = { open: vi.fn(async (_callId: string) => {}) };
  readonly logger = { debug: vi.fn(), info: vi.fn(), error: vi.fn() };

  /**
   * A test's own `providers` come after the fakes and `host` is spread last, so both can override
   * the defaults.
   */
  constructor(providers: Parameters<typeof TestBed.configureTestingModule>[0]['providers'] = [], host: object = {}) {
    // Comes first, so that timers started by the services created below are already the fake ones.
    vi.useFakeTimers();
    // `push` returns the new length, so the first connection gives 1 - 1 = 0, its own index.
    const create = (options: HubOptions) => this.connections[this.connections.push(new FakeConnection(options)) - 1];
    const coreApi = {
      logger: this.logger,
      languageService: { language$: of('en-US') },
      featureFlagsService: { featuresChange$: this.features$ },
      networkService: { isOnline$: this.isOnline$ },
      tickService: { getInterval: () => NEVER },
      toastNotificationService: { add: ({ content }: { content: string }) => this.toasts.push(content) },
      storageService: this.storage,
      ...host,
    };
    const authorizator = { tryGetToken: () => of({ accessToken: 'the-access-token' }) };
    const fakes: Provider[] = [
      { provide: CORE_API, useValue: coreApi },
      { provide: HubConnectionFactory, useValue: { create } },
      { provide: TranscriptsApi, useValue: this.transcripts },
      { provide: CcAuthenticationService, useValue: { getT1AuthorizedHttpClient: () => ({ authorizator }) } },
    ];
    // Has to come before the first `inject`, after which the test bed can no longer be configured.
    TestBed.configureTestingModule({
      providers: [provideTransloco({ config: { defaultLang: 'en', availableLangs: ['en'] } }), fakes, providers],
    });
    // Puts the real English texts in place directly, so no loader is needed and tests can compare
    // visible words.
    TestBed.inject(TranslocoService).setTranslation(JSON.parse(texts), 'en');
    this.beginSession('first-session');
  }

  /** The latest connection. */
  get hub(): FakeConnection {
    // Undefined, despite the cast, until the code under test has opened a connection.
    return this.connections.at(-1) as FakeConnection;
  }

  /**
   * Publishes a new session even if one is running, as on a change of session; all addresses are
   * the same dummy one.
   */
  beginSession(sessionId: string): void {
    const url = 'https://center.test';
    const urls = { dashboardConfigUrl: url, monitoringApiUrl: url, monitoringHubUrl: url };
    TestBed.inject(SwitchSessionService).publish({ sessionId, ...urls, agentTimeZone: 'UTC', companyTimeZone: 'UTC' });
  }

  endSession(): void {
    TestBed.inject(SwitchSessionService).publish(undefined);
  }

  /** Lets that much time pass, and draws what has changed before and after. */
  async pass(milliseconds = 0): Promise<void> {
    // The step of 0 settles what is already due and draws it, so that the time then passes on an
    // up-to-date view.
    for (const step of [0, milliseconds]) {
      await vi.advanceTimersByTimeAsync(step);
      TestBed.tick();
    }
  }
}

/** By `autotest-selector`. */
export const findAll = (name: string) => [...document.querySelectorAll<HTMLElement>(`[autotest-selector="${name}"]`)];
/**
 * Undefined if there is none, although the type does not say so.
 */
export const find = (name: string) => findAll(name)[0];
export const textsOf = (name: string) =>
  findAll(name).map(({ textContent }) => textContent?.trim().replace(/\s+/g, ' '));
