/*
 * Sets up the test bed with fakes for the core API, the configurations, sign-in and the XMPP
 * connection, while the `PluginBus` is the real one. A test builds a `PluginStage`, starts a
 * plugin with `start`, and then moves things along with `signIn`, `signOut`, `answer` or a push
 * into `events`. Requests wait in `requests` for their answers, and bus notifications gather in
 * `bus` for assertions. The stage has to be built before anything is injected, as its constructor
 * configures the test bed.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTransloco } from '@jsverse/transloco';
import { BehaviorSubject, defer, distinctUntilChanged, interval, map, type Observable, of, Subject } from 'rxjs';
import { vi } from 'vitest';
import type { AppNotification } from '#shared/channels/types';
import type { ServiceEvent } from '#shared/service-api/events';
import { AuthenticationPluginApi, type AuthenticationState } from '../authentication/authentication-plugin-api';
import { PluginBus } from '../bus/plugin-bus';
import { CORE_API, PLUGIN_CONFIGURATIONS } from '../registry/plugin-context';
import { XmppConnectionApi } from '../xmpp-connection/xmpp-connection-api';

interface Request {
  path: string;
  body: unknown;
  answers: Subject<unknown>;
}

const core = { apiUrl: 'https://api.test', protocol: 'orvane', loggerOptions: { detailed: false } };

/** The plugins' surroundings, in which a test decides when the service answers and what it pushes. */
export class PluginStage {
  readonly storage = new Map<string, string>();
  readonly events = new Subject<ServiceEvent>();
  readonly bus: AppNotification[] = [];
  readonly coreApi = {
    logger: { warn: vi.fn(), error: vi.fn() },
    storageService: {
      // Values are kept as JSON text, so a reader gets a fresh copy and not the object that was
      // stored. A missing key is parsed as `null` and comes out as `undefined`; so does a stored
      // `null`.
      get: (key: string) => JSON.parse(this.storage.get(key) ?? 'null') ?? undefined,
      set: (key: string, value: unknown) => this.storage.set(key, JSON.stringify(value)),
      remove: (key: string) => this.storage.delete(key),
    },
    windowArgsService: { getRunOnStartup: () => false },
    toastNotificationService: { add: vi.fn(), remove: vi.fn() },
    soundService: { playThrottled: vi.fn(), stop: vi.fn() },
    desktopState: { systemDoNotDisturb$: new Subject<boolean>() },
    protocolService: { registerProtocols: vi.fn() },
    locationService: { navigateToPluginUrl: vi.fn(async (..._segments: string[]) => true) },
    startupNavigationService: { registerStartupNavigationPage: vi.fn() },
    mainNavigationService: { addDefaultTab: vi.fn() },
    featureFlagsService: { featuresChange$: of([]) },
    tickService: { getInterval: () => interval(1000) },
  };
  private readonly requests: Request[] = [];
  private readonly state = new BehaviorSubject<AuthenticationState>({ status: 'Not Authenticated' });

  constructor(stored: Record<string, unknown> = {}) {
    for (const [key, value] of Object.entries(stored)) this.coreApi.storageService.set(key, value);
    // Nothing is recorded until somebody subscribes, and each subscription counts as a request of
    // its own, so a retry shows up as a new entry.
    const request = (_method: string, url: string, body: unknown) =>
      defer(() => {
        const answers = new Subject<unknown>();
        // The host and the query are dropped: `/contacts?limit=5` is kept as `/contacts`, which is
        // what `waiting` compares.
        this.requests.push({ path: new URL(url).pathname, body, answers });
        return answers;
      });
    // Failed and signed-out states both map to `false`, so going from one to the other emits
    // nothing.
    const loggedIn$ = this.state.pipe(
      map(({ status }) => status === 'Authenticated'),
      distinctUntilChanged(),
    );
    const authentication = {
      state$: this.state,
      authorized$: loggedIn$,
      loggedIn$,
      registerPreparation() {},
      registerT1Scopes() {},
      getAccessToken: async () => 'token',
      getCachedT1AuthorizedHttpClient: () => ({ request }),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: CORE_API, useValue: this.coreApi },
        {
          provide: PLUGIN_CONFIGURATIONS,
          useValue: { core: { core }, chat: { core }, settings: { core }, transcripts: { core } },
        },
        { provide: AuthenticationPluginApi, useValue: authentication },
        { provide: XmppConnectionApi, useValue: { events$: this.events } },
        provideTransloco({
          config: {
            availableLangs: ['en', 'de'],
            reRenderOnLangChange: true,
            missingHandler: { logMissingKey: false },
          },
        }),
      ],
    });
    // Creates the bus right away, so that records sent while a plugin starts are caught as well.
    TestBed.inject(PluginBus).notification$.subscribe((record) => this.bus.push(record));
  }

  start<Plugin extends { start(): void }>(plugin: Type<Plugin>): Plugin {
    const instance = TestBed.inject(plugin);
    instance.start();
    return instance;
  }

  signIn(sub = 'robin'): void {
    this.state.next({ status: 'Authenticated', claims: { sub } });
  }

  signOut(): void {
    this.state.next({ status: 'Not Authenticated' });
  }

  /** The provider ends the sign-in. */
  expire(): void {
    this.state.next({ status: 'Authentication Failed' });
  }

  /** The requests whose path ends so, and whose answer somebody still waits for. */
  waiting(pathEnd: string): Request[] {
    // A subject loses its observers on completion, error or unsubscription, so answered and
    // abandoned requests drop out without being removed from the list.
    return this.requests.filter(({ path, answers }) => path.endsWith(pathEnd) && answers.observed);
  }

  /** An `Error` fails the request. */
  answer(pathEnd: string, answer: unknown): void {
    // The oldest comes first: with two waiting on one path, two calls of `answer` serve them in
    // the order they were made.
    const [request] = this.waiting(pathEnd);
    if (!request) throw new Error(`Nobody waits for ${pathEnd}`);
    if (answer instanceof Error) request.answers.error(answer);
    else request.answers.next(answer);
    request.answers.complete();
  }
}

/** All that the stream gives from now on. */
export function collect<Value>(stream: Observable<Value>): Value[] {
  // The caller holds this same array, and it goes on growing as the stream emits.
  const values: Value[] = [];
  stream.subscribe((value) => values.push(value));
  return values;
}

export const amara = { id: 'amara', displayName: 'Amara Nwosu', phoneNumber: '110' };

export function ownContact(status: string | null) {
  // `null` stays `null`, for a contact without presence; a status such as `'busy'` becomes `{
  // status: 'busy' }`.
  const presence = status && { status };
  return { id: 'robin', displayName: 'Robin', phoneNumber: '100', email: 'robin@test', presence };
}
