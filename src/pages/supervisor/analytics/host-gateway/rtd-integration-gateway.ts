import { InjectionToken } from '@angular/core';
import type { Observable } from 'rxjs';

export interface RtdIntegrationConfiguration {
  dashboardConfigUrl: string;
  monitoringApiUrl: string;
  monitoringHubUrl: string;
  /** The bearer credential of all three services. Empty while there is no session. */
  sessionId: string;
  agentTimeZone: string;
  companyTimeZone: string;
}

export const emptyConfiguration: RtdIntegrationConfiguration = {
  dashboardConfigUrl: '',
  monitoringApiUrl: '',
  monitoringHubUrl: '',
  sessionId: '',
  agentTimeZone: '',
  companyTimeZone: '',
};

export enum ToastKind {
  DEFAULT = 'default',
  ERROR = 'error',
  WARNING = 'warning',
}

/** All that the dashboard knows of its host. */
export interface RtdIntegrationGateway {
  accessToken$: Observable<string>;
  language$: Observable<string>;
  configuration$: Observable<RtdIntegrationConfiguration>;
  /** @param kind A `ToastKind` in any case. */
  addToast(text: string, kind?: string, options?: object): void;
}

export const RTD_INTEGRATION_GATEWAY = new InjectionToken<RtdIntegrationGateway>('RTD_INTEGRATION_GATEWAY');
