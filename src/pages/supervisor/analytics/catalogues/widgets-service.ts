/*
 * Loads the catalogue of widget kinds, maps a widget's type to the component that draws it, and
 * checks a stored widget against two catalogues. The check first finds the data type of the
 * widget's metric among the data sources, then compares type, version and data type with what is
 * on offer. It starts no request itself, so both catalogues have to be loaded separately.
 */
import { Injectable, inject, type Type } from '@angular/core';
import { map, type Observable, switchMap, tap } from 'rxjs';
import {
  type DashboardWidget,
  type DataSourceDefinition,
  type WidgetDefinition,
  WidgetType,
} from '#shared/contact-center/dashboard';
import { DurationWidgetComponent } from '../kinds/duration';
import { GaugeWidgetComponent } from '../kinds/gauge';
import { NumericWidgetComponent } from '../kinds/numeric';
import { WidgetsGateway } from '../rest/gateways';
import { RtdLogger } from '../rtd-logger';
import { WidgetErrorCode } from '../widget-error-code';
import { Catalogue } from './catalogue';
import { DataSourcesService } from './data-sources-service';
import { canShow } from './widget-data-types';

const source = 'WidgetsService';

const components = new Map<string, Type<unknown>>([
  [WidgetType.GAUGE, GaugeWidgetComponent],
  [WidgetType.NUMERIC, NumericWidgetComponent],
  [WidgetType.DURATION, DurationWidgetComponent],
]);

/** The kinds of widget that the service offers, and whether a stored widget can be shown. */
@Injectable()
export class WidgetsService {
  private readonly gateway = inject(WidgetsGateway);
  private readonly dataSources = inject(DataSourcesService).catalogue;
  private readonly logger = inject(RtdLogger);

  readonly catalogue = new Catalogue(() =>
    this.gateway.getAvailableWidgets().pipe(tap((list) => this.logger.log('Fetched available widgets', source, list))),
  );
  readonly availableWidgets$ = this.catalogue.entries$;

  initialize(): void {
    this.catalogue.load();
  }

  /**
   * An unsupported type is logged and gives undefined, so the caller must cope with having no
   * component.
   */
  getWidgetComponent({ type }: DashboardWidget): Type<unknown> | undefined {
    if (!components.has(type)) this.logger.error(`Unsupported widget type: ${type}`, source);
    return components.get(type);
  }

  /** Waits for both catalogues. Fails with a `WidgetErrorCode`. */
  isWidgetSupported(widget: DashboardWidget): Observable<true> {
    // While either catalogue is empty this stays silent, even after a failed load, until a later
    // load brings entries. It then emits true once and completes. What the checks throw arrives as
    // an error of the observable.
    return this.dataSources.loaded$.pipe(
      map((dataSources) => this.dataTypeOf(widget, dataSources)),
      switchMap((dataType) => this.catalogue.loaded$.pipe(map((kinds) => this.checkKind(widget, dataType, kinds)))),
    );
  }

  private dataTypeOf({ metric }: DashboardWidget, dataSources: DataSourceDefinition[]): string {
    const found = dataSources.find(({ type }) => type === metric.dataSource.type);
    if (!found) this.logger.error(`Data source type ${metric.dataSource.type} is not available`, source);
    // Also catches a source that is listed without a data type: same code, but no log line.
    if (!found?.dataType) throw new Error(WidgetErrorCode.WIDGET_DATA_SOURCE_NOT_AVAILABLE);
    return found.dataType;
  }

  private checkKind({ type, version }: DashboardWidget, dataType: string, kinds: WidgetDefinition[]): true {
    // The version must match exactly: a kind listed with version 1 does not cover a widget of
    // version 2.
    const isListed = kinds.some((kind) => kind.type === type && kind.version === version);
    const isCompatible = canShow(type, dataType);
    // Both problems are logged before either throws, so a widget that fails both tests leaves two
    // log lines but reports WIDGET_NOT_SUPPORTED.
    if (!isListed) this.logger.error(`Widget version ${version} is not supported for type ${type}`, source);
    if (!isCompatible) this.logger.error(`Data type ${dataType} is not compatible with widget type ${type}`, source);
    if (!isListed) throw new Error(WidgetErrorCode.WIDGET_NOT_SUPPORTED);
    if (!isCompatible) throw new Error(WidgetErrorCode.WIDGET_DATA_TYPE_NOT_COMPATIBLE);
    return true;
  }
}
