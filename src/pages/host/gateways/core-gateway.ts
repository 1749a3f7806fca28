/*
 * Gives host services one place to reach the plugins and the core's own services. `bootstrap`
 * stores them in one flat record, and each member looks its target up there by name when it is
 * read. Most members only forward; the sign-in streams also filter what they pass on, and the HTTP
 * client is kept after its first use.
 */
import { Injectable } from '@angular/core';
import { filter, type Observable, skipWhile, switchMap, take } from 'rxjs';
import type { AppNotification, BusType, DesktopState, PayloadArgument } from '#shared/channels/types';
import type { AuthenticationState } from '../../plugins/authentication/authentication-plugin-api';
import type { AuthorizedHttpClient } from '../../plugins/authentication/authorized-http-client';
import type { ApiMap } from '../core-api/plugin-api-map';
import { present } from './present';

type Plugins = Pick<
  ApiMap,
  'authenticationApi' | 'settingsApi' | 'voiceApi' | 'xmppConnectionApi' | 'notificationsApi' | 'chatApi'
>;
/**
 * The four core services sit beside the plugins here, so that `api` can find either kind by a
 * single name.
 */
type Kept = Plugins &
  Pick<ApiMap['coreApi'], 'desktopState' | 'networkService' | 'cacheControlService' | 'languageService'>;

/** The host's way to sign-in, settings, the bus, voice and chat. Not to be read while a service is being made. */
@Injectable({ providedIn: 'root' })
export class CoreGateway {
  private kept: Partial<Kept> = {};
  private t1Client?: AuthorizedHttpClient;

  bootstrap({ coreApi, ...plugins }: Plugins & Pick<ApiMap, 'coreApi'>): void {
    // Replaces the whole record. Plugins are spread last and would win over a core member of the
    // same name.
    this.kept = { ...coreApi, ...plugins };
  }

  get login$() {
    return this.api('authenticationApi').login$;
  }

  get logout$() {
    return this.api('authenticationApi').logout$;
  }

  get loggedIn$() {
    return this.api('authenticationApi').loggedIn$;
  }

  /** The state at each sign-in. */
  get loggedInState$(): Observable<AuthenticationState> {
    // `take(1)` closes the state stream after the value current at the sign-in, so later changes
    // of state are not reported until the next one. A `false` from `loggedIn$` is filtered out.
    const { loggedIn$, state$ } = this.api('authenticationApi');
    return loggedIn$.pipe(
      filter(Boolean),
      switchMap(() => state$.pipe(take(1))),
    );
  }

  /** Each sign-out and each failed sign-in, but not the state in which the page starts. */
  get notAuthenticated$(): Observable<AuthenticationState> {
    // Leading "Not Authenticated" states are skipped until any other status appears. Out, out,
    // signed in, out therefore yields just the last one, while a failed sign-in as the very first
    // state is reported at once.
    return this.api('authenticationApi').state$.pipe(
      skipWhile(({ status }) => status === 'Not Authenticated'),
      filter(({ status }) => status === 'Not Authenticated' || status === 'Authentication Failed'),
    );
  }

  get t1AuthorizedHttpClient(): AuthorizedHttpClient {
    // Created at first use, since the plugin is not there yet when this class is constructed;
    // later reads get the same client.
    this.t1Client ??= this.api('authenticationApi').getCachedT1AuthorizedHttpClient();
    return this.t1Client;
  }

  registerT1Scopes(scopes: readonly string[]): void {
    this.api('authenticationApi').registerT1Scopes(scopes);
  }

  get xmppConnectionStatus$() {
    return this.api('xmppConnectionApi').status$;
  }

  get notification$() {
    return this.api('notificationsApi').notification$;
  }

  /**
   * The payload's type follows from the message type, so a message such as `ipc:initialized` is
   * sent without one.
   */
  notify<Type extends BusType>(type: Type, ...payload: PayloadArgument<Type>): void {
    this.api('notificationsApi').notify(type, ...payload);
  }

  publish(record: AppNotification): void {
    this.api('notificationsApi').publish(record);
  }

  get isUnknownCallMode$() {
    return this.api('voiceApi').isUnknownCallMode$;
  }

  get callMode$() {
    return this.api('voiceApi').callMode$;
  }

  openChat(target: Parameters<Plugins['chatApi']['openChat']>[0]) {
    return this.api('chatApi').openChat(target);
  }

  get applicationSettings$() {
    return this.api('settingsApi').applicationSettings$;
  }

  get pluginsIdle$() {
    return this.api('settingsApi').pluginsIdle$;
  }

  get settingsReady$() {
    return this.api('settingsApi').settingsReady$;
  }

  registerPluginIdle(idle$: Observable<boolean>): void {
    this.api('settingsApi').registerPluginIdle(idle$);
  }

  addAutoClearedSettingsKey(key: string): void {
    this.api('settingsApi').addAutoClearedSettingsKey(key);
  }

  /**
   * `Value` is inferred from the fallback alone; this method does not check that a stored item has
   * that shape.
   */
  getSettingsItemOrDefaultWhenReady<Value>(key: string, fallback: Value): Observable<Value> {
    return this.api('settingsApi').getSettingsItemOrDefaultWhenReady(key, fallback);
  }

  setSettingsItem(key: string, value: unknown): void {
    this.api('settingsApi').setSettingsItem(key, value);
  }

  removeSettingsItem(key: string): void {
    this.api('settingsApi').removeSettingsItem(key);
  }

  get systemDoNotDisturb$(): Observable<boolean> {
    return this.api('desktopState').systemDoNotDisturb$;
  }

  get desktopActivityState$(): Observable<DesktopState> {
    return this.api('desktopState').desktopActivityState$;
  }

  get online$(): Observable<void> {
    return this.api('networkService').online$;
  }

  get dropCache$() {
    return this.api('cacheControlService').dropCache$;
  }

  get language$(): Observable<string> {
    return this.api('languageService').language$;
  }

  /**
   * Throws an error carrying the name when the entry is missing. That happens as soon as a getter
   * is read, not on subscription, so code that may run before `bootstrap` has to delay the read
   * itself, for example with `defer`.
   */
  private api<Name extends keyof Kept>(name: Name): Kept[Name] {
    return present<Kept[Name]>(this.kept[name], name);
  }
}
