import { Injectable, inject } from '@angular/core';
import {
  asapScheduler,
  BehaviorSubject,
  distinctUntilChanged,
  filter,
  map,
  type Observable,
  observeOn,
  take,
} from 'rxjs';
import { AllTrueAwaiter } from '../../common/all-true-awaiter';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { pluginPaths } from '../registry/paths';
import { CORE_API, injectConfiguration } from '../registry/plugin-context';
import {
  type ApplicationSettings,
  defaultApplicationSettings,
  defaultNoticeSettings,
  type NoticeSettings,
  overlay,
} from './application-settings';

const applicationSettingsKey = 'applicationSettings';
/** A record of each user's, by their fingerprint. */
const noticeSettingsKey = 'noticeSettings';
const userSettingsKey = 'userSettings';

interface UserSettings {
  owner: string;
  items: Record<string, unknown>;
}

@Injectable({ providedIn: 'root' })
export class SettingsPluginApi {
  private readonly coreApi = inject(CORE_API);
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly configuration = injectConfiguration('settings');
  private readonly applicationSettings = new BehaviorSubject(defaultApplicationSettings);
  private readonly idleStreams = new AllTrueAwaiter();
  private readonly ready = new BehaviorSubject(false);
  private readonly autoClearedKeys = new Set<string>();
  private user?: UserSettings;

  readonly applicationSettings$ = this.applicationSettings.asObservable();

  /** Once for each sign-in, after everybody has heard of it. */
  readonly settingsReady$: Observable<void> = this.ready.pipe(
    observeOn(asapScheduler),
    filter((ready) => ready && this.ready.value),
    map(() => undefined),
  );

  /** True while every registered stream is. */
  readonly pluginsIdle$ = this.idleStreams.values$.pipe(
    map((values) => values.length > 0 && values.every(Boolean)),
    distinctUntilChanged(),
  );

  start(): void {
    const { storageService, windowArgsService } = this.coreApi;
    const defaults = { ...defaultApplicationSettings, detailedLogging: this.configuration.core.loggerOptions.detailed };
    this.applicationSettings.next({
      ...overlay(defaults, storageService.get(applicationSettingsKey)),
      // The user can also change this in the system, which therefore knows best.
      runOnStartup: windowArgsService.getRunOnStartup(),
    });
    this.authentication.state$
      .pipe(
        map(({ status, claims }) => (status === 'Authenticated' ? claims?.sub : undefined)),
        distinctUntilChanged(),
      )
      .subscribe((owner) => {
        if (this.user) this.forgetUser();
        if (owner !== undefined) this.openUser(owner);
      });
    this.coreApi.mainNavigationService.addDefaultTab(
      {
        iconSource: 'settings',
        tooltipTextLocalizationKey: 'PLUGINS.SETTINGS.TITLE',
        navigationRoute: pluginPaths.settings,
      },
      100,
      'bottom',
    );
  }

  changeApplicationSettings(change: Partial<ApplicationSettings>): void {
    const settings = { ...this.applicationSettings.value, ...change };
    this.coreApi.storageService.set(applicationSettingsKey, settings);
    this.publish(settings);
  }

  registerPluginIdle(idle$: Observable<boolean>): void {
    this.idleStreams.register(idle$);
  }

  /** All settings items go with their user. A key named here is taken out of the page's storage as well. */
  addAutoClearedSettingsKey(key: string): void {
    this.autoClearedKeys.add(key);
  }

  getSettingsItemOrDefaultWhenReady<Value>(key: string, fallback: Value): Observable<Value> {
    return this.ready.pipe(
      filter(Boolean),
      take(1),
      map(() => (this.user?.items[key] as Value | undefined) ?? fallback),
    );
  }

  /** Without a signed-in user there is nowhere to keep it. */
  setSettingsItem(key: string, value: unknown): void {
    if (!this.user) return;
    this.user.items[key] = value;
    this.coreApi.storageService.set(userSettingsKey, this.user);
  }

  removeSettingsItem(key: string): void {
    this.setSettingsItem(key, undefined);
  }

  /** Keeps the signed-in user's notices for their next sign-in. */
  private publish(settings: ApplicationSettings): void {
    if (this.user) {
      const notices = overlay(defaultNoticeSettings, settings);
      this.coreApi.storageService.set(noticeSettingsKey, {
        ...this.noticesOfUsers,
        [fingerprint(this.user.owner)]: notices,
      });
    }
    this.applicationSettings.next(settings);
  }

  private get noticesOfUsers() {
    return this.coreApi.storageService.get(noticeSettingsKey) as Record<string, NoticeSettings> | undefined;
  }

  private openUser(owner: string): void {
    const stored = this.coreApi.storageService.get(userSettingsKey) as Partial<UserSettings> | undefined;
    // The former user may have quit without signing out.
    if (stored && stored.owner !== owner) this.forgetUser();
    this.user = { owner, items: stored?.owner === owner ? { ...stored.items } : {} };
    this.coreApi.storageService.set(userSettingsKey, this.user);
    const notices = this.noticesOfUsers;
    // Where nobody has any yet, those of the installation were this user's.
    const own = notices && overlay(defaultNoticeSettings, notices[fingerprint(owner)]);
    this.publish({ ...this.applicationSettings.value, ...own });
    this.ready.next(true);
  }

  private forgetUser(): void {
    this.user = undefined;
    this.ready.next(false);
    for (const key of [userSettingsKey, ...this.autoClearedKeys]) this.coreApi.storageService.remove(key);
  }
}

/** Knows somebody again whose name isn't to stay on the computer: the 64-bit FNV-1a hash. */
function fingerprint(name: string): string {
  let hash = 0xcbf29ce484222325n;
  for (const byte of new TextEncoder().encode(name)) {
    hash = BigInt.asUintN(64, (hash ^ BigInt(byte)) * 0x100000001b3n);
  }
  return hash.toString(36);
}
