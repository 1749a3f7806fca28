/*
 * Defines what the analytics service can tell a vendor and does the part that is the same for all
 * of them. The caller awaits load(), then identifies the user, then sends roles and features,
 * because identifying may blank both lists at the vendor. Subclasses supply the script and the
 * vendor's calls; hooks marked optional are called only where a subclass has them.
 */
import type { CoreConfiguration } from '#shared/configuration/entries';
import { createPrefixedLogger, type Logger } from '#shared/logging/prefixed-logger';
import type { CurrentContact } from '../../plugins/contacts/contacts-api';
import type { AnalyticsEvent } from './analytics-changes-service';

export type AnalyticsConfig = CoreConfiguration['analytics'];

export interface AnalyticsUserIdentity {
  /**
   * Heap and Appcues know the user by legacyId, Pendo by id.
   */
  currentUser: Pick<CurrentContact, 'id' | 'legacyId' | 'email' | 'jid'>;
  accountGuid?: string;
  appName: string;
  appVersion: string;
  osVersion?: string;
  userLanguage: string;
}

/** One product-analytics service. */
export abstract class AnalyticProvider<
  Config extends { isEnabled: boolean; scriptUrl?: string } = { isEnabled: boolean },
> {
  protected readonly logger: Logger;

  constructor(
    private readonly name: string,
    protected readonly config: Config,
    logger: Logger,
  ) {
    this.logger = createPrefixedLogger(`[${name}AnalyticProvider]`, logger);
  }

  /**
   * Answers from the configuration alone, whereas isReady depends on what the page holds at the
   * moment of asking.
   */
  get isAvailable(): boolean {
    return this.config.isEnabled;
  }

  /** The vendor's global is there. */
  abstract readonly isReady: boolean;

  protected abstract loadScript(scriptUrl: string): Promise<void>;
  abstract onUserIdentified(identity: AnalyticsUserIdentity): void;
  abstract onUserLanguageChanged(language: string): void;
  /** @param text The list as the vendors take it. */
  protected abstract setUserList(kind: 'roles' | 'features', text: string): void;
  initialize?(): void;
  onRouteChanged?(url: string): void;
  onEventTracked?(event: AnalyticsEvent): void;

  /**
   * The returned promise rejects in both failing cases. A disabled service or a lacking address is
   * refused before the try and so is not logged here; a script failure is logged under the
   * provider's name and passed on, so that the caller stops its chain.
   */
  async load(): Promise<void> {
    const { isEnabled, scriptUrl } = this.config;
    if (!isEnabled || !scriptUrl) throw new Error(`${this.name} is disabled`);
    try {
      await this.loadScript(scriptUrl);
    } catch (error) {
      this.logger.error('load script error', error);
      throw error;
    }
  }

  /**
   * Sends the whole list, not the difference: ['agent', 'supervisor'] goes out as "agent,
   * supervisor", and an empty list as an empty text that replaces the former one.
   */
  onRolesChanged(roles: readonly string[]): void {
    this.setUserList('roles', roles.join(', '));
    this.logger.debug('user roles updated', roles);
  }

  onFeaturesChanged(features: readonly string[]): void {
    this.setUserList('features', features.join(', '));
    this.logger.debug('user features updated', features);
  }
}
