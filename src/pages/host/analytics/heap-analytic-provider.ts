/*
 * Tells Heap who the user is and keeps the user's properties current. Loading puts a queueing
 * object in the global's place, so isReady is true from then on and early calls are noted for the
 * script. Only onUserIdentified() names the user; the other methods add single properties.
 */
import type { Logger } from '#shared/logging/prefixed-logger';
import { AnalyticProvider, type AnalyticsConfig, type AnalyticsUserIdentity } from './analytic-provider';
import { appAnalytics, vendors } from './app-analytics';

export class HeapAnalyticProvider extends AnalyticProvider<AnalyticsConfig['heap']> {
  constructor(config: AnalyticsConfig, logger: Logger) {
    super('Heap', config.heap, logger);
  }

  get isReady(): boolean {
    return vendors.heap !== undefined;
  }

  onUserIdentified({ currentUser, appName, appVersion, userLanguage }: AnalyticsUserIdentity): void {
    // Goes before the properties, which Heap attaches to the user identified at that moment.
    vendors.heap?.identify(currentUser.legacyId);
    // The two lists start empty, so that those of a former user are replaced even before the
    // service sends the current ones.
    vendors.heap?.addUserProperties({
      application_name: appName,
      application_version: appVersion,
      user_email: currentUser.email,
      user_jid: currentUser.jid,
      user_roles: '',
      user_language: userLanguage,
      user_features: '',
    });
    this.logger.debug('initialized');
  }

  onUserLanguageChanged(language: string): void {
    vendors.heap?.addUserProperties({ user_language: language });
  }

  protected setUserList(kind: 'roles' | 'features', text: string): void {
    vendors.heap?.addUserProperties(kind === 'roles' ? { user_roles: text } : { user_features: text });
  }

  protected loadScript(scriptUrl: string): Promise<void> {
    // An existing global is kept on a later sign-in, so these options count only for the first
    // load on the page.
    return appAnalytics.loadHeap(scriptUrl, this.config.id ?? '', { disableTextCapture: true });
  }
}
