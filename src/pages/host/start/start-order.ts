/*
 * Lists the plugin service modules and the host's own start steps in one sequence. The hooks wait
 * for the application initialisers and then run one after another; the last one puts the bulk of
 * the work into a later turn, which ends by opening the first screen. A step that throws skips the
 * rest of its hook, while the following hooks still run. In the later turn such an error also
 * shows the start failure notice. Steps wrapped in dispensable are exempt from both: their errors
 * are only reported.
 */
import { importProvidersFrom, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TRANSLOCO_CONFIG } from '@jsverse/transloco';
import { LoggerService } from '#shared/logging/logger-service';
import { DesktopAppInformationService } from '../../common/information/desktop-app-information-service';
import { AuthenticationServicesModule } from '../../plugins/authentication/services-module';
import { EmptyServicesModule } from '../../plugins/empty-plugins';
import {
  CallHistoryServicesModule,
  ChatServicesModule,
  ContactCenterServicesModule,
  ContactsServicesModule,
  MeetingServicesModule,
  OutlookServicesModule,
  PortalServicesModule,
  SettingsServicesModule,
  TranscriptsServicesModule,
  VoicemailsServicesModule,
  VoiceServicesModule,
  XmppConnectionServicesModule,
} from '../../plugins/services-modules';
import { ContactsVisibilityService } from '../../plugins/shared-components/contacts-visibility-service';
import { AnalyticProviderFactory } from '../analytics/analytic-provider-factory';
import { RequestCacheService } from '../cache/request-cache-service';
import { CoBrandingService } from '../co-branding/co-branding-service';
import { FakeSystemListener } from '../desktop-state/fake-system-listener';
import { HostDesktopStateService } from '../desktop-state/host-desktop-state-service';
import { DiagnosticService } from '../diagnostics/diagnostic-service';
import { ExtensionService } from '../extensions/extension-service';
import { FeatureFlagsOverrideEventService } from '../feature-flags/feature-flags-override-event-service';
import { FeatureFlagsService } from '../feature-flags/feature-flags-service';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { ContactsGateway } from '../gateways/contacts-gateway';
import { CorsDomainsSensitiveService } from '../http/cors-domains-sensitive-service';
import { DesktopLanguageService } from '../localization/desktop-language-service';
import { MissingKeysHandler } from '../localization/missing-keys-handler';
import { ExportLogsService } from '../log-export/export-logs-service';
import { ModalService } from '../modals/modal-service';
import { LastRouteService } from '../navigation/last-route-service';
import { LocationService } from '../navigation/location-service';
import { DesktopNotificationService } from '../notifications/desktop-notification-service';
import { ToastNotificationService } from '../notifications/toast-notification-service';
import { DesktopPlatformHostService } from '../platform-sdk/desktop-platform-host-service';
import { HostMainWindowService } from '../root/host-main-window-service';
import { SettingsSyncService } from '../settings/settings-sync-service';
import { HostShortcutsService } from '../shortcuts/host-shortcuts-service';
import { HotkeysService } from '../shortcuts/hotkeys-service';
import { AppPerformanceMetricsService } from '../telemetry/app-performance-metrics-service';
import { DesktopOpenTelemetryLogProcessor } from '../telemetry/desktop-open-telemetry-log-processor';
import { PerformanceMetricsService } from '../telemetry/performance-metrics-service';
import { WelcomeTourService } from '../welcome-tour/welcome-tour-service';
import { afterInitializers, dispensable, inLaterTurn } from './after-initializers';
import { registerApplicationIdle } from './application-idle';
import { logDeviceAndUserInformation } from './device-and-user-log';
import {
  announceQuit,
  clearTranslationsOnCacheDrop,
  handleLinksAfterStartupPages,
  leaveOnSignOut,
  openFirstScreen,
  registerWelcomeTour,
  runAnalyticsWhileSignedIn,
  trackReadyTime,
} from './reactions';

/** Everything that the host page starts, in order. Nothing starts itself from a constructor or an import. */
export const startOrder = [
  importProvidersFrom(
    AuthenticationServicesModule,
    CallHistoryServicesModule,
    XmppConnectionServicesModule,
    ContactsServicesModule,
    ContactCenterServicesModule,
    ChatServicesModule,
    SettingsServicesModule,
    MeetingServicesModule,
    OutlookServicesModule,
  ),

  afterInitializers(() => {
    // The injections may stand inside the callback because dispensable calls it at once, still
    // within the injection context.
    dispensable(() => inject(DesktopOpenTelemetryLogProcessor).initialize(inject(Router)));
    inject(HostDesktopStateService).initialize();
    // Not awaited, so the following steps run while this one may still be busy.
    void inject(HostMainWindowService).initialize();
    inject(FeatureFlagsOverrideEventService).initialize(true);
    inject(DiagnosticService).initialize();
    // HotkeysService builds on this service in the later turn and takes from it whether shortcuts
    // are enabled.
    inject(HostShortcutsService).initialize();
    inject(ExtensionService).initialize();
    dispensable(() => inject(PerformanceMetricsService).initialize());
    // Last in its hook: if a plain step above throws, the device and user lines are not written,
    // but the toast hook below still runs.
    logDeviceAndUserInformation();
  }),

  importProvidersFrom(
    VoiceServicesModule,
    VoicemailsServicesModule,
    TranscriptsServicesModule,
    PortalServicesModule,
    EmptyServicesModule,
  ),

  afterInitializers(() => {
    inject(ToastNotificationService).initialize();
    clearTranslationsOnCacheDrop();
  }),

  afterInitializers(() => inject(DesktopPlatformHostService).initialize()),

  afterInitializers(() => {
    // Both are read here and used again in the later turn, which keeps them through its closure.
    const configuration = inject(ConfigurationGateway);
    const logger = inject(LoggerService);
    // Done in the hook itself, and so a full turn ahead of the services that start below.
    inject(CorsDomainsSensitiveService).initialize(configuration.corsSensitiveDomains);
    dispensable(() => inject(AppPerformanceMetricsService).initialize(inject(Router)));

    // The hooks are callbacks of one promise, and a timer fires only after those have run. So the
    // steps of all the hooks in this list have been called before this block begins, though
    // asynchronous work may still be going on.
    inLaterTurn(() => {
      // First in the turn, so that what the following steps log already falls under the configured
      // options.
      logger.setLogOptions(configuration.loggerOptions, configuration.loggerOptions.detailed);
      // Must come before leaveOnSignOut, which navigates through this service as soon as a
      // sign-out is signalled.
      inject(LocationService).initialize(inject(Router));
      inject(LastRouteService).initialize();
      inject(DesktopLanguageService).initialize();
      inject(ContactsGateway).registerRosterContactsStream(inject(ContactsVisibilityService).visibleContactsUpdate$);
      inject(DesktopNotificationService).initialize();
      inject(SettingsSyncService).initialize();
      inject(WelcomeTourService).initialize();
      inject(FeatureFlagsService).initialize();
      inject(RequestCacheService).initialize();
      inject(FakeSystemListener).initialize();
      inject(ModalService).initialize();
      // Asynchronous failures are caught here too: a rejected promise goes to the error handler
      // and the turn goes on.
      dispensable(() => inject(AnalyticProviderFactory).initialize());
      dispensable(() => inject(ExportLogsService).initialize());
      // Key presses before this line are lost to listeners, since the subject behind them replays
      // nothing.
      inject(HotkeysService).initialize();
      inject(CoBrandingService).initialize();
      // Passed without a call of its own: dispensable runs it at once, so its injections still
      // work.
      dispensable(runAnalyticsWhileSignedIn);
      // Not dispensable: if this subscription could not be made, a sign-out would leave the user
      // on the current page, so an error here counts as a failed start.
      leaveOnSignOut();
      registerApplicationIdle();
      announceQuit();
      // Goes before the next step, so that the tour is already registered if the settings are
      // ready at the moment of subscribing.
      registerWelcomeTour();
      handleLinksAfterStartupPages();
      // The configuration is injected while the arguments are evaluated, within the injection
      // context. What the call returns is not awaited.
      void inject(MissingKeysHandler).initialize(inject(TRANSLOCO_CONFIG));
      // Stands after the services that follow the router, so that they hear the first navigation.
      // An error in a plain step above means that this line is not reached and no screen opens.
      openFirstScreen();
      // The navigation has begun but is not awaited, so the metric covers the time up to here and
      // not until the first screen is shown.
      dispensable(trackReadyTime);
      logger.info('Process launched', { PID: inject(DesktopAppInformationService).processId });
    });
  }),
];
