import { Injectable, inject } from '@angular/core';
import { LoggerService } from '#shared/logging/logger-service';
import { CoreInjectionTokens } from '../../common/core-injection-tokens';
import { WindowArgsService } from '../../common/window-args/window-args-service';
import { CacheControlService } from '../cache/cache-control-service';
import { RequestCacheService } from '../cache/request-cache-service';
import { ClipboardService } from '../clipboard/clipboard-service';
import { CoBrandingService } from '../co-branding/co-branding-service';
import { DiagnosticService } from '../diagnostics/diagnostic-service';
import { FeatureFlagsService } from '../feature-flags/feature-flags-service';
import { HostProtocolService } from '../links/host-protocol-service';
import { LocationService } from '../navigation/location-service';
import { StartupNavigationService } from '../navigation/startup-navigation-service';
import { MainNavbarHoveredService } from '../navigation-tabs/main-navbar-hovered-service';
import { MainNavigationService } from '../navigation-tabs/main-navigation-service';
import { DesktopNotificationService } from '../notifications/desktop-notification-service';
import { ToastNotificationService } from '../notifications/toast-notification-service';
import { HotkeysService } from '../shortcuts/hotkeys-service';
import { SoundService } from '../sound/sound-service';
import { StorageService } from '../storage/storage-service';
import { TickService } from '../time/tick-service';
import { AppWindowService } from '../window/app-window-service';
import { AppLoadingStateService } from './app-loading-state-service';
import { MainWindowTerminateService } from './main-window-terminate-service';
import { ReloadService } from './reload-service';

/** All that the plugins get of the host: the very instances that the host itself uses. */
@Injectable({ providedIn: 'root' })
export class CoreApi {
  readonly appWindowService = inject(AppWindowService);
  readonly appInformation = inject(CoreInjectionTokens.AppInformationService);
  readonly desktopState = inject(CoreInjectionTokens.DesktopStateService);
  readonly deviceInformation = inject(CoreInjectionTokens.DeviceInformationService);
  readonly locationService = inject(LocationService);
  readonly logger = inject(LoggerService);
  readonly mainNavigationService = inject(MainNavigationService);
  readonly windowNavbar = inject(MainNavbarHoveredService);
  readonly soundService = inject(SoundService);
  readonly storageService = inject(StorageService);
  readonly tickService = inject(TickService);
  readonly protocolService = inject(HostProtocolService);
  readonly networkService = inject(CoreInjectionTokens.NetworkService);
  readonly toastNotificationService = inject(ToastNotificationService);
  readonly windowArgsService = inject(WindowArgsService);
  readonly languageService = inject(CoreInjectionTokens.LanguageService);
  readonly startupNavigationService = inject(StartupNavigationService);
  readonly reloadService = inject(ReloadService);
  readonly featureFlagsService = inject(FeatureFlagsService);
  readonly requestCacheService = inject(RequestCacheService);
  readonly diagnosticService = inject(DiagnosticService);
  readonly appLoadingStateService = inject(AppLoadingStateService);
  readonly notificationService = inject(DesktopNotificationService);
  readonly mainWindowTerminateService = inject(MainWindowTerminateService);
  readonly coBrandingService = inject(CoBrandingService);
  readonly clipboardService = inject(ClipboardService);
  readonly hotkeysService = inject(HotkeysService);
  readonly cacheControlService = inject(CacheControlService);
}
