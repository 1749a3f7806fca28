/*
 * Initializes Pendo with the first user and identifies each later one, since the provider outlives
 * a sign-out. The route is only remembered; Pendo fetches it through the setUrl callback given at
 * initialization. Roles, features and language travel as changes to the visitor. The visitor is
 * also marked if Appcues had stored the same user before this start.
 */
import { combineUrl } from '#shared/addresses/combine-url';
import { withoutQuery } from '#shared/addresses/without-query';
import type { Logger } from '#shared/logging/prefixed-logger';
import { AnalyticProvider, type AnalyticsConfig, type AnalyticsUserIdentity } from './analytic-provider';
import type { AnalyticsEvent } from './analytics-changes-service';
import { appAnalytics, vendors } from './app-analytics';
import { appcuesUserId } from './appcues-analytic-provider';

/** Pendo takes texts and flags only. */
function toProperties(metaData: Record<string, unknown>): Record<string, unknown> {
  // Numbers are turned into texts before the filter, or they would be lost: { count: 2, flag:
  // true, nested: {} } becomes { count: '2', flag: true }.
  return Object.fromEntries(
    Object.entries(metaData)
      .map(([name, value]) => [name, typeof value === 'number' ? String(value) : value])
      .filter(([, value]) => typeof value === 'string' || typeof value === 'boolean'),
  );
}

export class PendoAnalyticProvider extends AnalyticProvider<AnalyticsConfig['pendo']> {
  /**
   * Survives a sign-out with the instance, so the next user is identified instead of Pendo being
   * initialized twice.
   */
  private isPendoInitialized = false;
  /**
   * Without its query, as withoutQuery() has been applied; "/" until the first route is told.
   */
  private routeUrl = '/';
  /**
   * Stays as read at the start, because Appcues overwrites the stored value once it identifies
   * somebody.
   */
  private initialAppcuesUserId: string | null = null;

  constructor(config: AnalyticsConfig, logger: Logger) {
    super('Pendo', config.pendo, logger);
  }

  get isReady(): boolean {
    return vendors.pendo !== undefined;
  }

  /** Before Appcues has run: it stores whomever it is told of. */
  override initialize(): void {
    this.initialAppcuesUserId = localStorage.getItem('apc_user_id');
    this.logger.debug('Initial Appcues user identity', { apc_user_id: this.initialAppcuesUserId });
  }

  onUserIdentified(user: AnalyticsUserIdentity): void {
    const identity = this.identityOf(user);
    if (this.isPendoInitialized) {
      vendors.pendo?.identify(identity);
      this.logger.debug('identified');
      return;
    }
    // Optional: without it setUrl is undefined and Pendo goes by the page's own address.
    const { fakeBaseUrl } = this.config;
    // The transforms have Pendo clear the query and the hash from an address. setUrl reads
    // routeUrl on each call, so one callback serves all later navigations: after /chat/123 it
    // gives the base url followed by that path.
    const location = {
      transforms: ['search', 'hash'].map((attr) => ({ attr, action: 'Clear' })),
      setUrl: fakeBaseUrl ? () => combineUrl(fakeBaseUrl, this.routeUrl) : undefined,
    };
    // The script may still be loading in principle; the queueing global set by loadPendo() would
    // then note the call.
    vendors.pendo?.initialize({ ...identity, location, excludeAllText: true });
    this.isPendoInitialized = true;
    this.logger.debug('initialized');
  }

  onUserLanguageChanged(language: string): void {
    vendors.pendo?.updateOptions({ visitor: { udt_user_language: language } });
    this.logger.debug('user language updated');
  }

  override onRouteChanged(url: string): void {
    // Makes no call to Pendo, which asks for the route itself.
    this.routeUrl = withoutQuery(url);
  }

  override onEventTracked({ eventName, metaData }: AnalyticsEvent): void {
    // An event without metadata is passed on with undefined, not with an empty object.
    vendors.pendo?.track(eventName, metaData && toProperties(metaData));
    this.logger.debug('event tracked', { eventName, metaData });
  }

  protected setUserList(kind: 'roles' | 'features', text: string): void {
    // Sends just the list that changed, under the visitor as in identityOf(), where neither list
    // is set.
    vendors.pendo?.updateOptions({
      visitor: kind === 'roles' ? { udt_user_roles: text } : { udt_user_features: text },
    });
  }

  protected async loadScript(scriptUrl: string): Promise<void> {
    await appAnalytics.loadPendo(scriptUrl, this.config.apiKey);
    this.logger.debug('loaded');
  }

  private identityOf({
    currentUser,
    accountGuid,
    appName,
    appVersion,
    osVersion,
    userLanguage,
  }: AnalyticsUserIdentity) {
    // Compares like with like: the stored id carries the Appcues prefix, so the legacy id gets it
    // too. Without a stored id this is false.
    const wasInAppcues = this.initialAppcuesUserId === appcuesUserId(currentUser.legacyId);
    // The flag is spread in only when true, so other visitors lack the property instead of having
    // it set to false. The account is left undefined when the claim gave no id.
    return {
      visitor: {
        id: currentUser.id,
        udt_app_name: appName,
        udt_app_version: appVersion,
        udt_app_environment: this.config.environment,
        udt_app_type: this.config.appType,
        udt_os_version: osVersion ?? '',
        udt_user_language: userLanguage,
        ...(wasInAppcues && { udt_user_was_in_appcues: true }),
      },
      account: accountGuid ? { id: accountGuid } : undefined,
    };
  }
}
