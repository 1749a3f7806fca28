/*
 * Providers and start-up of one session's analytics services. RtdSessionScope creates the module
 * when its `services` is first read, and destroying the module reference destroys the services
 * with it. Providing them here rather than in root gives each session fresh instances, with no
 * state carried over. Creating the module already starts the work, because its constructor calls
 * the startup service.
 */
import { HTTP_INTERCEPTORS, provideHttpClient, withInterceptorsFromDi } from '@angular/common/http';
import { inject, NgModule } from '@angular/core';
import { AddWidgetService } from '../add-widget/add-widget-service';
import { DataSourcesService } from '../catalogues/data-sources-service';
import { WidgetsService } from '../catalogues/widgets-service';
import { DashboardService } from '../dashboards/dashboard-service';
import { DashboardGridService } from '../grid/dashboard-grid-service';
import { KessaCcIntegrationService } from '../host-gateway/kessa-cc-integration-service';
import { RtdApiConfigService } from '../host-gateway/rtd-api-config-service';
import { RtdAuthenticationService } from '../host-gateway/rtd-authentication-service';
import { RtdToastService } from '../host-gateway/rtd-toast-service';
import { MetricSubscriptionService } from '../hub/metric-subscription-service';
import { SocketApiGateway } from '../hub/socket-api-gateway';
import { MetricsService } from '../metrics/metrics-service';
import { DashboardGateway, DataSourcesGateway, MetricsApiGateway, WidgetsGateway } from '../rest/gateways';
import { HttpRetryInterceptor } from '../rest/http-retry-interceptor';
import { RtdHttpService } from '../rest/rtd-http-service';
import { RtdStartupService } from './rtd-startup-service';

/** The services of one contact-center session. */
@NgModule({
  providers: [
    provideHttpClient(withInterceptorsFromDi()),
    { provide: HTTP_INTERCEPTORS, useClass: HttpRetryInterceptor, multi: true },
    AddWidgetService,
    DashboardGateway,
    DashboardGridService,
    DashboardService,
    DataSourcesGateway,
    DataSourcesService,
    KessaCcIntegrationService,
    MetricSubscriptionService,
    MetricsApiGateway,
    MetricsService,
    RtdApiConfigService,
    RtdAuthenticationService,
    RtdHttpService,
    RtdStartupService,
    RtdToastService,
    SocketApiGateway,
    WidgetsGateway,
    WidgetsService,
  ],
})
export class RtdServicesModule {
  /**
   * Creating an NgModule runs its constructor with the new injector, so `inject` finds the
   * instances listed above and nobody has to call `start` separately.
   */
  constructor() {
    // Asking for the startup service also creates the services it injects. Their network work
    // waits for `start`, which has to run once per module. The HTTP interceptor listed above takes
    // effect through `withInterceptorsFromDi`; without that option HttpClient ignores class
    // interceptors.
    inject(RtdStartupService).start();
  }
}
