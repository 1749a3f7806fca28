/*
 * Passes the host's access token, language, session configuration and toasts on to the analytics
 * pages through one injectable gateway. The three streams are built while the fields are
 * initialized, yet the token is requested and the session mapped only when somebody subscribes.
 * The log gets lengths and flags, while the token and the addresses go to the subscriber alone.
 */
import { Injectable, inject } from '@angular/core';
import { defer, map, type Observable } from 'rxjs';
import {
  CcAuthenticationService,
  CcLanguageService,
  CcLogger,
  CcToastService,
} from '#pages/plugins/contact-center-shared/host-services';
import { SwitchSessionService } from '#pages/plugins/contact-center-shared/switch-session-service';
import { presenceOf } from '../rtd-logger';
import {
  emptyConfiguration,
  type RtdIntegrationConfiguration,
  type RtdIntegrationGateway,
  ToastKind,
} from './rtd-integration-gateway';

const tag = '[RTDIntegrationService]';

/** The host's side of the gateway. */
@Injectable()
export class RTDIntegrationService implements RtdIntegrationGateway {
  private readonly authenticationService = inject(CcAuthenticationService);
  private readonly toastService = inject(CcToastService);
  private readonly switchSessionService = inject(SwitchSessionService);
  private readonly logger = inject(CcLogger);

  /**
   * Must stay below the injected fields: followToken and followSession use the logger and the
   * services at once, and fields are initialized from top to bottom.
   */
  readonly accessToken$ = this.followToken();
  readonly language$ = inject(CcLanguageService).language$;
  readonly configuration$ = this.followSession();

  constructor() {
    this.logger.info(`${tag} Initialized RTD Analytics Gateway`);
  }

  /**
   * The kind is lower-cased before it is compared, so "ERROR" and "error" both reach the error
   * toast. A kind that matches neither error nor warning becomes a plain toast.
   */
  addToast(text: string, kind: string = ToastKind.DEFAULT, options?: object): void {
    if (kind.toLowerCase() === ToastKind.ERROR) this.toastService.showErrorToast(text, options);
    else if (kind.toLowerCase() === ToastKind.WARNING) this.toastService.showWarningToast(text, options);
    else this.toastService.showToast(text, options);
  }

  private followToken(): Observable<string> {
    this.logger.debug(`${tag} Requesting access token for RTD integration`);
    // Thanks to defer, tryGetToken runs anew for each subscriber, so a later one does not get a
    // token kept from an earlier call. The debug line above runs once, when the service is built.
    return defer(() => this.authenticationService.getT1AuthorizedHttpClient().authorizator.tryGetToken()).pipe(
      map(({ accessToken }) => {
        const { length: tokenLength, isPresent: hasToken } = presenceOf(accessToken);
        this.logger.debug(`${tag} Access token retrieved successfully`, { tokenLength, hasToken });
        return accessToken;
      }),
    );
  }

  private followSession(): Observable<RtdIntegrationConfiguration> {
    this.logger.debug(`${tag} Providing RTD configuration stream`);
    return this.switchSessionService.sessionInfo$.pipe(
      map((session = emptyConfiguration) => {
        const { dashboardConfigUrl, monitoringApiUrl, monitoringHubUrl, sessionId, agentTimeZone, companyTimeZone } =
          session;
        this.logger.debug(`${tag} Session info updated for RTD configuration`, {
          session: presenceOf(sessionId),
          hasDashboardConfig: Boolean(dashboardConfigUrl),
          hasMonitoringApi: Boolean(monitoringApiUrl),
          hasMonitoringHub: Boolean(monitoringHubUrl),
        });
        // Copies six named fields, so whatever else the session holds stays on the host's side. A
        // session that is undefined has been replaced by emptyConfiguration before this.
        return { dashboardConfigUrl, monitoringApiUrl, monitoringHubUrl, sessionId, agentTimeZone, companyTimeZone };
      }),
    );
  }
}
