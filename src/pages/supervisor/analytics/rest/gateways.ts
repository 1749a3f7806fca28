/*
 * Turns calls for dashboards, data sources, widgets and metrics into HTTP requests and gives typed
 * answers back. The gateways share a base that holds the HTTP service and the configuration, and
 * build their addresses from the configuration plus a path in `dashboardPaths`. Answers that
 * callers read go through `readAs`, so a wrong form reaches the subscriber as an error of the
 * stream. Dashboards are also converted on the way: `toStored` before sending, `fromStored` after
 * checking.
 */
import { Injectable, inject } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { type GenericSchema, parse } from 'valibot';
import {
  createdDashboard,
  type DashboardPatch,
  type DataSourceDefinition,
  dashboardPaths,
  dataSourceDefinitions,
  type MetricDto,
  type MetricsResponse,
  metricsResponse,
  storedDashboards,
  type WidgetDefinition,
  widgetDefinitions,
} from '#shared/contact-center/dashboard';
import { type Dashboard, type DashboardPayload, fromStored, toStored } from '../dashboards/dashboard';
import { RtdApiConfigService } from '../host-gateway/rtd-api-config-service';
import { RtdLogger } from '../rtd-logger';
import { RtdHttpService } from './rtd-http-service';

/** An answer of another form is a failure. */
const readAs = <Answer>(schema: GenericSchema<unknown, Answer>) => map((answer: unknown) => parse(schema, answer));

abstract class RestGateway {
  protected readonly http = inject(RtdHttpService);
  protected readonly apiConfig = inject(RtdApiConfigService);

  /**
   * Reads the configuration at each call, so it must be available by the time a request is built,
   * not when the gateway is created.
   */
  protected configUrl(path: string): string {
    return this.apiConfig.getConfig().dashboardConfigUrl + path;
  }
}

@Injectable()
export class DashboardGateway extends RestGateway {
  /**
   * The check comes before `fromStored`, which therefore gets records of the stored form. One bad
   * record fails the whole list.
   */
  getDashboards(): Observable<Dashboard[]> {
    return this.http.get(this.configUrl(dashboardPaths.dashboards)).pipe(
      readAs(storedDashboards),
      map((dashboards) => dashboards.map(fromStored)),
    );
  }

  /**
   * Sends metadata and payload alone; the id comes from the answer.
   */
  createDashboard({ metadata, payload }: Dashboard): Observable<{ id: string }> {
    return this.http
      .post(this.configUrl(dashboardPaths.dashboards), { metadata, payload: toStored(payload) })
      .pipe(readAs(createdDashboard));
  }

  patchDashboard(id: string, operations: DashboardPatch): Observable<unknown> {
    return this.http.patch(this.urlOf(id), operations);
  }

  updateDashboardPayload(id: string, payload: DashboardPayload): Observable<unknown> {
    return this.http.put(`${this.urlOf(id)}/payload`, toStored(payload));
  }

  /**
   * Encoding keeps an id within one path segment: `a/b` becomes `a%2Fb`.
   */
  private urlOf(id: string): string {
    return this.configUrl(`${dashboardPaths.dashboards}/${encodeURIComponent(id)}`);
  }
}

@Injectable()
export class DataSourcesGateway extends RestGateway {
  getAvailableDataSources(): Observable<DataSourceDefinition[]> {
    return this.http.get(this.configUrl(dashboardPaths.dataSources)).pipe(readAs(dataSourceDefinitions));
  }
}

@Injectable()
export class WidgetsGateway extends RestGateway {
  getAvailableWidgets(): Observable<WidgetDefinition[]> {
    return this.http.get(this.configUrl(dashboardPaths.widgets)).pipe(readAs(widgetDefinitions));
  }
}

@Injectable()
export class MetricsApiGateway extends RestGateway {
  private readonly logger = inject(RtdLogger);

  /**
   * Wraps the one metric in a list, so both methods send the same body and get the same form of
   * answer.
   */
  getMetric(metric: MetricDto): Observable<MetricsResponse> {
    return this.fetch('getMetric', [metric]);
  }

  getAllMetrics(metrics: MetricDto[]): Observable<MetricsResponse> {
    return this.fetch('getAllMetrics', metrics);
  }

  private fetch(operation: string, metrics: MetricDto[]): Observable<MetricsResponse> {
    this.logger.info(`MetricsApiGateway ${operation} called.`, 'MetricsApiGateway', { metrics });
    // Metrics come from the monitoring address, not from the one that `configUrl` uses.
    const url = this.apiConfig.getConfig().monitoringApiUrl + dashboardPaths.metrics;
    return this.http.post(url, { metrics }).pipe(readAs(metricsResponse));
  }
}
