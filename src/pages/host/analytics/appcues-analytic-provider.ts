import type { Logger } from '#shared/logging/prefixed-logger';
import { AnalyticProvider, type AnalyticsConfig, type AnalyticsUserIdentity } from './analytic-provider';
import { appAnalytics, vendors } from './app-analytics';

/**
 * Exported because Pendo's provider compares a stored Appcues id with it; legacy id robin-7 gives
 * kessa_client_robin-7.
 */
export const appcuesUserId = (legacyId: string) => `kessa_client_${legacyId}`;

export class AppcuesAnalyticProvider extends AnalyticProvider<AnalyticsConfig['appcues']> {
  private userId?: string;

  constructor(config: AnalyticsConfig, logger: Logger) {
    super('Appcues', config.appcues, logger);
  }

  get isReady(): boolean {
    return vendors.Appcues !== undefined;
  }

  onUserIdentified({ currentUser, appName, appVersion, userLanguage }: AnalyticsUserIdentity): void {
    this.userId = appcuesUserId(currentUser.legacyId);
    // Roles and features start as empty texts, so a former user's lists do not linger; the service
    // sends the current ones right afterwards.
    this.identify({
      kessa_client_app_name: appName,
      kessa_client_app_version: appVersion,
      kessa_client_app_user_email: currentUser.email,
      kessa_client_app_user_jid: currentUser.jid,
      kessa_client_app_user_roles: '',
      kessa_client_app_environment: this.config.environment,
      kessa_client_app_user_language: userLanguage,
      kessa_client_app_features: '',
    });
    this.logger.debug('initialized');
  }

  onUserLanguageChanged(language: string): void {
    this.identify({ kessa_client_app_user_language: language });
  }

  /**
   * Takes no url: the call just reports that the page has changed.
   */
  override onRouteChanged(): void {
    vendors.Appcues?.page();
  }

  protected setUserList(kind: 'roles' | 'features', text: string): void {
    // Names only the list that changed and leaves the other property out, so it is not blanked by
    // the way.
    this.identify(kind === 'roles' ? { kessa_client_app_user_roles: text } : { kessa_client_app_features: text });
  }

  protected loadScript(scriptUrl: string): Promise<void> {
    // A new sign-in: nothing more is said in the last user's name.
    this.userId = undefined;
    // The same function serves every sign-in, so the script is inserted again even if the global
    // is there already.
    return appAnalytics.loadAppCues(scriptUrl, this.config.id ?? '');
  }

  /**
   * Before the user is known the id is undefined, for example when a language is relayed while a
   * second sign-in is still loading.
   */
  private identify(properties: Record<string, unknown>): void {
    vendors.Appcues?.identify(this.userId, properties);
  }
}
