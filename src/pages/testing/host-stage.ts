import type { EnvironmentProviders, Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, map, type Observable, of, Subject } from 'rxjs';
import { onTestFinished, vi } from 'vitest';
import type { AppNotification } from '#shared/channels/types';
import { CacheControlService } from '../host/cache/cache-control-service';
import { HostDesktopStateService } from '../host/desktop-state/host-desktop-state-service';
import { ConfigurationGateway } from '../host/gateways/configuration-gateway';
import { CoreGateway } from '../host/gateways/core-gateway';
import type { ApplicationSettings } from '../plugins/settings/application-settings';
import { FakeBridge } from './fake-bridge';

/** The host's real services between a played main process and played plugins, on a clock that the test moves. */
export class HostStage {
  readonly bridge = new FakeBridge();
  readonly bus = new Subject<AppNotification>();
  readonly applicationSettings = new BehaviorSubject<Partial<ApplicationSettings> | undefined>(undefined);
  readonly settingsItems = new Map<string, unknown>();
  readonly requests: { url: string; response: Subject<unknown> }[] = [];
  private readonly state = new BehaviorSubject({ status: 'Not Authenticated' });
  private readonly logins = new Subject<void>();

  constructor(...providers: (Provider | EnvironmentProviders)[]) {
    vi.useFakeTimers();
    onTestFinished(() => {
      vi.useRealTimers();
      vi.restoreAllMocks();
      vi.unstubAllGlobals();
      localStorage.clear();
    });
    const configuration = {
      apiUrl: 'https://api.example',
      desktopStateInterval: 5,
      idleTimeoutInMs: 180_000,
      loggerOptions: { level: 'info' },
    };
    TestBed.configureTestingModule({
      providers: [this.bridge.providers, { provide: ConfigurationGateway, useValue: configuration }, providers],
    });
    TestBed.inject(CoreGateway).bootstrap(this.createApiMap() as never);
  }

  signIn(): void {
    this.state.next({ status: 'Authenticated' });
    this.logins.next();
  }

  signOut(): void {
    this.state.next({ status: 'Not Authenticated' });
    this.settingsItems.clear();
  }

  /** Answers the latest request to the service. */
  answer(body: unknown): void {
    const response = this.requests.at(-1)?.response;
    response?.next(body);
    response?.complete();
  }

  private createApiMap() {
    const get = (url: string) => {
      const response = new Subject<unknown>();
      this.requests.push({ url, response });
      return response;
    };
    return {
      authenticationApi: {
        state$: this.state,
        login$: this.logins,
        loggedIn$: this.state.pipe(map(({ status }) => status === 'Authenticated')),
        registerT1Scopes: () => {},
        getCachedT1AuthorizedHttpClient: () => ({ get }),
      },
      settingsApi: {
        applicationSettings$: this.applicationSettings,
        addAutoClearedSettingsKey: () => {},
        getSettingsItemOrDefaultWhenReady: (key: string, fallback: unknown) =>
          of(this.settingsItems.get(key) ?? fallback),
        setSettingsItem: (key: string, value: unknown) => this.settingsItems.set(key, value),
        removeSettingsItem: (key: string) => this.settingsItems.delete(key),
      },
      notificationsApi: {
        notification$: this.bus,
        notify: (type: string, payload: unknown) => this.bus.next({ type, payload }),
        publish: (record: AppNotification) => this.bus.next(record),
      },
      coreApi: {
        desktopState: TestBed.inject(HostDesktopStateService),
        cacheControlService: TestBed.inject(CacheControlService),
      },
    };
  }
}

/** The values of a stream so far, as a list that grows until the test ends. */
export function collect<Value>(stream: Observable<Value>): Value[] {
  const values: Value[] = [];
  const subscription = stream.subscribe((value) => values.push(value));
  onTestFinished(() => subscription.unsubscribe());
  return values;
}
