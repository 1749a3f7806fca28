/*
 * Turns the current dashboard into a layout for the grid and saves the layouts that the grid
 * reports back. A dashboard is loaded only once both catalogues and its initial metrics are there.
 * Adding and deleting do not touch the layout here: the grid component acts on the event and
 * answers through noteChange, which queues a save. hasUnsavedChanges and the identity of the items
 * array tell whether the stored dashboard is behind the layout.
 */
import type { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  BehaviorSubject,
  catchError,
  combineLatest,
  debounce,
  defer,
  EMPTY,
  filter,
  groupBy,
  map,
  merge,
  mergeMap,
  type Observable,
  retry,
  Subject,
  startWith,
  switchMap,
  take,
  tap,
  timer,
} from 'rxjs';
import type { DashboardWidget, MetricDescriptor } from '#shared/contact-center/dashboard';
import { growingPause } from '#shared/values/growing-pause';
import { newGuid } from '#shared/values/new-guid';
import { DataSourcesService } from '../catalogues/data-sources-service';
import { WidgetsService } from '../catalogues/widgets-service';
import { type Dashboard, widgetsOf } from '../dashboards/dashboard';
import { DashboardService } from '../dashboards/dashboard-service';
import { MetricsService } from '../metrics/metrics-service';
import { RtdLogger } from '../rtd-logger';
import { type GridWidgetItem, placeWidget, toGridItem } from './grid-widget-item';

const source = 'DashboardGridService';
const SAVE_GRID_DEBOUNCE_TIME = 1000;
const longestPauseMs = 30_000;

interface Change {
  dashboardId: string;
  items: GridWidgetItem[];
}

/**
 * Gives the pause before the next try if the failure may pass: a server error, no connection (0),
 * a timeout or too many requests. Another status is thrown on and ends the retries, and so is an
 * error without one, as NaN matches neither test.
 */
function waitAfter(error: Partial<HttpErrorResponse>, failures: number): Observable<unknown> {
  const { status = NaN } = error;
  if (status >= 500 || [0, 408, 429].includes(status)) return timer(growingPause(failures, longestPauseMs));
  throw error;
}

export interface WidgetConfiguration extends Pick<MetricDescriptor, 'filters' | 'period'> {
  title: string;
  type: string;
  version: number;
  datasource: MetricDescriptor['dataSource'];
}

/** Stands between the stored dashboard and the grid, and outlives the screen. */
@Injectable()
export class DashboardGridService {
  private readonly dashboards = inject(DashboardService);
  private readonly logger = inject(RtdLogger);
  private readonly layout = new BehaviorSubject<GridWidgetItem[]>([]);
  private readonly loads = new Subject<GridWidgetItem[]>();
  private readonly creations = new Subject<GridWidgetItem>();
  private readonly deletions = new Subject<string>();
  private readonly changes = new Subject<Change>();
  private readonly departures = new Subject<void>();
  private dashboardId = '';
  /**
   * True from a change until the save of that very layout succeeds. load() goes by it when the
   * same dashboard is published again.
   */
  private hasUnsavedChanges = false;

  /** The latest layout for a new grid, and then each that is loaded. */
  readonly gridWidgets$ = defer(() => this.loads.pipe(startWith(this.layout.value)));
  readonly widgetCount$ = this.layout.pipe(map(({ length }) => length));
  readonly createWidget$ = this.creations.asObservable();
  readonly deleteWidget$ = this.deletions.asObservable();

  constructor() {
    this.logger.log('Initializing DashboardGridService', source);
    // Taken here because inject() needs the injection context, which is gone by the time switchMap
    // calls its function.
    const metrics = inject(MetricsService);
    // A newer dashboard drops the wait for the metrics of an earlier one, and take(1) lets each
    // wait load just once.
    combineLatest([
      this.dashboards.dashboard$,
      inject(DataSourcesService).catalogue.loaded$,
      inject(WidgetsService).catalogue.loaded$,
    ])
      .pipe(
        switchMap(([dashboard]) =>
          metrics.hasInitialMetricsFetched(dashboard.id).pipe(
            filter(Boolean),
            take(1),
            map(() => dashboard),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe((dashboard) => this.load(dashboard));
    // Grouped by dashboard, so that a change in one neither delays nor cancels the save of
    // another. Within a group each change starts the second of waiting anew, a departure cuts it
    // short, and a newer save replaces one that is still running or retrying.
    this.changes
      .pipe(
        groupBy(({ dashboardId }) => dashboardId),
        mergeMap((changes) =>
          changes.pipe(
            debounce(() => merge(timer(SAVE_GRID_DEBOUNCE_TIME), this.departures)),
            switchMap((change) => this.save(change)),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.logger.log('Grid saved successfully', source));
  }

  createWidget({ title, version, type, datasource, filters, period }: WidgetConfiguration): void {
    const metric = { dataSource: datasource, filters, period };
    // Without a gridPos the item gets 0 for x and y, which the grid component drops when it adds
    // the item.
    this.creations.next(toGridItem({ id: newGuid(), title, version, type, metric }));
  }

  deleteWidgetById(id: string): void {
    this.deletions.next(id);
  }

  /** At once, whereas the save waits for a quiet second. */
  noteChange(items: GridWidgetItem[]): void {
    this.hasUnsavedChanges = true;
    this.layout.next(items);
    // Carries the id of this moment, as another dashboard may be loaded before the save runs.
    this.changes.next({ dashboardId: this.dashboardId, items });
  }

  /** When the screen is left. */
  saveAtOnce(): void {
    // Only a change that is still waiting reacts to this; with none, nothing is sent.
    this.departures.next();
  }

  /** Until it succeeds, is refused, or a newer one begins. */
  private save({ dashboardId, items }: Change): Observable<unknown> {
    this.logger.log('Saving grid widgets', source, items);
    // An item without a widget is logged and left out of what is saved.
    const widgets = items.flatMap((item) => this.toWidget(item));
    return this.dashboards.updateDashboardPayload(dashboardId, { schemaVersion: 1, data: { widgets } }).pipe(
      retry({ delay: waitAfter }),
      tap(() => {
        // If the layout changed while this save ran, the array is another one with its own save
        // still to come, and the flag has to stay.
        if (items === this.layout.value) this.hasUnsavedChanges = false;
      }),
      catchError((error) => {
        this.logger.error('Failed to save grid', source, error);
        // Ends this save but not the stream around it, so later changes are still saved. The flag
        // stays set, and the next time this dashboard is published its layout is queued again.
        return EMPTY;
      }),
    );
  }

  private toWidget(item: GridWidgetItem): DashboardWidget[] {
    if (!item.input?.widget) this.logger.error('Grid widget missing widget input', source, item);
    return item.input?.widget ? [placeWidget(item.input.widget, item)] : [];
  }

  private load(dashboard: Dashboard): void {
    // A rename or a new visit publishes the layout that was last saved, which must not undo a newer one.
    if (this.hasUnsavedChanges && dashboard.id === this.dashboardId) {
      // Queued again because the earlier save may have been refused. The grid is told nothing, as
      // it already has this layout.
      this.changes.next({ dashboardId: this.dashboardId, items: this.layout.value });
      return;
    }
    this.logger.log(
      'Dashboard data sources, widgets, and initial metrics are ready to handle the dashboard update',
      source,
    );
    // Set before the layout goes out, so that a change the grid notes while it loads is filed
    // under the new dashboard.
    this.dashboardId = dashboard.id;
    this.hasUnsavedChanges = false;
    this.layout.next(widgetsOf(dashboard).map(toGridItem));
    this.loads.next(this.layout.value);
  }
}
