/*
 * Connects the app's state with the enabled providers for the length of one sign-in. Each provider
 * gets its own chain, which loads the script, identifies the user and then sends roles and
 * features; navigation, language and events are relayed beside these chains to whichever providers
 * are ready. All subscriptions hang on one Subscription, so dispose() silences everything at once.
 * The provider factory has to be initialized before initialize() is called here.
 */
import { Injectable, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import {
  defer,
  distinctUntilChanged,
  filter,
  map,
  type Observable,
  Subscription,
  shareReplay,
  switchMap,
  take,
  tap,
} from 'rxjs';
import { LoggerService } from '#shared/logging/logger-service';
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import { DesktopDeviceInformationService } from '../../common/information/desktop-device-information-service';
import type { AuthenticationState } from '../../plugins/authentication/authentication-plugin-api';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { ContactsGateway } from '../gateways/contacts-gateway';
import { CoreGateway } from '../gateways/core-gateway';
import type { AnalyticProvider, AnalyticsUserIdentity } from './analytic-provider';
import { AnalyticProviderFactory } from './analytic-provider-factory';
import { AnalyticsChangesService } from './analytics-changes-service';

/** Keeps the enabled analytics services informed, from a sign-in to the sign-out. */
@Injectable({ providedIn: 'root' })
export class AnalyticsService {
  private readonly logger = createPrefixedLogger('[AnalyticsService]', inject(LoggerService));
  private readonly core = inject(CoreGateway);
  private readonly contacts = inject(ContactsGateway);
  private readonly configuration = inject(ConfigurationGateway);
  private readonly device = inject(DesktopDeviceInformationService);
  private readonly providerFactory = inject(AnalyticProviderFactory);
  private readonly changes = inject(AnalyticsChangesService);
  private readonly router = inject(Router);
  private running?: Subscription;

  /**
   * Shared by the providers' chains, so the claim is read and warned about once per state and not
   * once per provider. Contacts are compared by id alone: a new presence is no new user. With
   * refCount the replayed user is dropped once the last chain ends, so the next sign-in does not
   * start with the former one.
   */
  private readonly user$ = defer(() => this.core.loggedInState$).pipe(
    map((state) => this.accountGuidOf(state)),
    switchMap((accountGuid) => this.contacts.currentContact$.pipe(map((contact) => ({ accountGuid, contact })))),
    distinctUntilChanged((before, now) => before.contact.id === now.contact.id),
    shareReplay({ bufferSize: 1, refCount: true }),
  );

  initialize(): void {
    // Also empties the roles and features, so plugins have to report them again after a repeated
    // call. On a first call, what was reported earlier is kept.
    if (this.running) this.dispose();
    const providers = this.providerFactory.getAvailableProviders();
    if (providers.length === 0) return;

    const running = new Subscription();
    this.running = running;
    // Asks isReady anew for each value, so a provider joins as soon as its global exists. Values
    // that come earlier are skipped for it, not kept.
    const relay = <Value>(values$: Observable<Value>, tell: (provider: AnalyticProvider, value: Value) => void) =>
      running.add(
        values$.subscribe((value) => {
          for (const provider of providers) if (provider.isReady) tell(provider, value);
        }),
      );

    // Has to come before the relays. load() runs synchronously up to the insertion of the script,
    // so by then Heap and Pendo have their queueing globals and Appcues has forgotten the last
    // user. A language relayed at once would otherwise go out in that user's name.
    for (const provider of providers) running.add(this.prepareProvider(provider));
    relay(this.router.events.pipe(filter((event) => event instanceof NavigationEnd)), (provider, end) =>
      provider.onRouteChanged?.(end.urlAfterRedirects),
    );
    relay(this.core.language$, (provider, language) => provider.onUserLanguageChanged(language));
    relay(this.changes.eventTracked$, (provider, event) => provider.onEventTracked?.(event));
  }

  /**
   * The order matters: unsubscribing first keeps the emptied lists from being sent for the user
   * who is leaving. Without a running subscription it still resets the lists.
   */
  dispose(): void {
    this.running?.unsubscribe();
    this.running = undefined;
    this.changes.resetState();
  }

  /** A new user repeats the roles, and new roles repeat the features. A failure ends this provider's chain only. */
  private prepareProvider(provider: AnalyticProvider): Subscription {
    // The route is told once by hand, as the relay passes on later navigations only. Each
    // switchMap leaves the inner stream of the former value, so a new user restarts the roles and
    // new roles restart the features. Both streams replay their latest list, which refills what
    // onUserIdentified may have blanked. Unsubscribing does not stop a script that is loading, but
    // nothing is done with its result.
    return defer(() => provider.load())
      .pipe(
        tap(() => provider.onRouteChanged?.(this.router.url)),
        switchMap(() => this.identities()),
        tap((identity) => provider.onUserIdentified(identity)),
        switchMap(() => this.changes.rolesChange$),
        tap((roles) => provider.onRolesChanged(roles)),
        switchMap(() => this.changes.featuresChange$),
        tap((features) => provider.onFeaturesChanged(features)),
      )
      .subscribe({ error: (error) => this.logger.error('Pipe error', error) });
  }

  /**
   * Takes the language once per user. Without take(1) each change of language would identify the
   * user again, although the relay reports it already.
   */
  private identities(): Observable<AnalyticsUserIdentity> {
    const { appVersion, osVersion } = this.device.getDeviceInfo();
    const appName = this.configuration.productInformation.shortName;
    return this.user$.pipe(
      tap(({ contact: { id, legacyId }, accountGuid }) =>
        this.logger.info('User identified', { id, legacyId, accountGuid }),
      ),
      switchMap(({ contact, accountGuid }) =>
        this.core.language$.pipe(
          take(1),
          map((userLanguage) => ({ currentUser: contact, accountGuid, appName, appVersion, osVersion, userLanguage })),
        ),
      ),
    );
  }

  /**
   * Claims may be lacking altogether or hold another type. Either way the user is still
   * identified, just without an account.
   */
  private accountGuidOf({ claims }: AuthenticationState): string | undefined {
    const value = claims?.[this.configuration.analyticsConfig.accountGuidClaim];
    if (typeof value === 'string') return value;
    this.logger.warn('Invalid Account GUID claim', { type: typeof value, value });
    return undefined;
  }
}
