/*
 * Orders the start of the analytics services and condenses their states into one loading and
 * failure flag for the screen. `start` runs the host integration first, then the hub connection,
 * and initializes the other services at the first truthy answer. Retrying goes through the same
 * foundations that `state$` watches, so whatever is reported as failed can be repeated.
 */
import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, combineLatest, filter, map, of, switchMap, take } from 'rxjs';
import { DataSourcesService } from '../catalogues/data-sources-service';
import { WidgetsService } from '../catalogues/widgets-service';
import { DashboardService } from '../dashboards/dashboard-service';
import { KessaCcIntegrationService } from '../host-gateway/kessa-cc-integration-service';
import { SocketApiGateway } from '../hub/socket-api-gateway';
import { MetricsService } from '../metrics/metrics-service';
import { RtdLogger } from '../rtd-logger';

/** Brings the services up once the hub is connected, and knows what of all that has failed. */
@Injectable()
export class RtdStartupService {
  private readonly integration = inject(KessaCcIntegrationService);
  private readonly socket = inject(SocketApiGateway);
  private readonly metrics = inject(MetricsService);
  private readonly widgets = inject(WidgetsService);
  private readonly dataSources = inject(DataSourcesService);
  private readonly dashboards = inject(DashboardService);
  private readonly logger = inject(RtdLogger);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * The hub stays first: `state$` splits it from the catalogues by position.
   */
  private readonly foundations = [this.socket, this.widgets.catalogue, this.dataSources.catalogue];
  /**
   * Tells `tryAgain` whether the dashboards have been initialized.
   */
  private isStarted = false;

  /**
   * Emits once each of its sources has emitted, and again on any change.
   */
  readonly state$ = combineLatest([
    this.dashboards.isLoading$,
    this.dashboards.errorState$,
    combineLatest(this.foundations.map(({ state$ }) => state$)),
  ]).pipe(
    map(([isLoading, hasFailed, foundations]) => {
      // Failed foundations outrank the dashboards. If the hub has failed and is idle while the
      // widgets have failed and are loading again, the result is loading and failed, so a retry is
      // visible.
      const failed = foundations.filter((state) => state.hasFailed);
      if (failed.length > 0) return { isLoading: failed.some((state) => state.isLoading), hasFailed: true };
      // No widget shows without them. That the hub connects anew is no matter for the screen.
      const [, ...catalogues] = foundations;
      return { isLoading: isLoading || catalogues.some((state) => state.isLoading), hasFailed };
    }),
  );

  /**
   * Call once. `take(1)` keeps a later reconnection from initializing the services a second time,
   * and destruction ends a start that is still waiting.
   */
  start(): void {
    this.integration
      .initialize()
      .pipe(
        catchError((error) => {
          // A failed integration is logged and replaced by a value, since an error would end the
          // stream before the socket is tried.
          this.logger.error('Failed to connect to KessaCcIntegrationService', 'KessaCcIntegrationService', error);
          return of(true);
        }),
        switchMap(() => this.socket.initialize()),
        filter(Boolean),
        take(1),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(() => {
        this.logger.info('Socket connected, initializing dependent services.', 'ServicesModule');
        this.isStarted = true;
        for (const service of [this.metrics, this.widgets, this.dataSources, this.dashboards]) service.initialize();
      });
  }

  /** Repeats what has failed of the hub and the catalogues. */
  retryFoundations(): void {
    // Every foundation is asked; each decides from its own state whether to reload.
    for (const foundation of this.foundations) foundation.reloadIfFailed();
  }

  tryAgain(): void {
    this.retryFoundations();
    // Before the start has succeeded there is nothing to repeat here, as the pending subscription
    // in `start` will initialize the dashboards itself.
    if (this.isStarted) this.dashboards.getDashboards();
  }
}
