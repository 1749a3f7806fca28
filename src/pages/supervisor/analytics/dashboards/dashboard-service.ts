/*
 * Keeps the list of dashboards and the id of the shown one in subjects, from which the shown
 * dashboard is derived. A load fetches the list, creates a default dashboard when there is none,
 * and then picks what to show. Changes to a name or payload go to the gateway first and are copied
 * into the held objects once it has answered. Loads and changes may overlap, so a counter of ended
 * changes tells a load when its answer may be stale.
 */
import { Injectable, inject } from '@angular/core';
import {
  BehaviorSubject,
  combineLatest,
  defer,
  filter,
  finalize,
  map,
  type Observable,
  of,
  switchMap,
  tap,
} from 'rxjs';
import { DashboardGateway } from '../rest/gateways';
import { RtdLogger } from '../rtd-logger';
import { type Dashboard, type DashboardPayload, updateDashboardWidgetIds } from './dashboard';
import { DEFAULT_DASHBOARD } from './default-dashboard';
import { ResettableServiceBase } from './resettable-service-base';

const source = 'DashboardService';

export const renameFailure = 'Dashboard name not updated, please try again';

/** The user's dashboards, and the one that is shown. */
@Injectable()
export class DashboardService extends ResettableServiceBase {
  private readonly logger = inject(RtdLogger);
  private readonly gateway = inject(DashboardGateway);
  private readonly dashboards = new BehaviorSubject<Dashboard[]>([]);
  private readonly dashboardId = new BehaviorSubject<string | undefined>(undefined);
  private readonly isLoading = new BehaviorSubject(true);
  private readonly errorState = new BehaviorSubject(false);
  private readonly nameUpdateError = new BehaviorSubject(false);
  /**
   * Kept apart from isLoading, which is already true before the first request and so can't tell
   * whether one is running.
   */
  private isRequesting = false;
  /**
   * Goes up when a change succeeds, fails or is unsubscribed from, since in each case the stored
   * state may differ from a list requested earlier.
   */
  private endedChanges = 0;

  readonly dashboards$ = this.dashboards.asObservable();
  readonly dashboardId$ = this.dashboardId.asObservable();
  readonly isLoading$ = this.isLoading.asObservable();
  readonly errorState$ = this.errorState.asObservable();
  readonly nameUpdateError$ = this.nameUpdateError.asObservable();
  /** Never one that can't be read. Each of its widgets has an id. */
  readonly dashboard$ = combineLatest([this.dashboards, this.dashboardId]).pipe(
    map(() => this.current),
    filter((dashboard) => dashboard !== undefined),
    map(updateDashboardWidgetIds),
  );

  initialize(): void {
    this.getDashboards();
    this.setServiceInitialized();
  }

  /**
   * The reset is announced first, so listeners of needsReset$ run while the old list is still
   * held. Loading goes back to true, its value before the first load.
   */
  reset(): void {
    this.setServiceReset();
    this.errorState.next(false);
    this.dashboards.next([]);
    this.dashboardId.next(undefined);
    this.isLoading.next(true);
  }

  /** Joins a load that is under way: two empty answers would make two default dashboards. */
  getDashboards(): void {
    this.isLoading.next(true);
    if (this.isRequesting) return;
    this.isRequesting = true;
    this.latestDashboards()
      .pipe(
        tap((dashboards) => this.logger.log('Fetched dashboards', source, dashboards)),
        switchMap((dashboards) => (dashboards.length > 0 ? of(dashboards) : this.createDefaultDashboard())),
        finalize(() => {
          // Runs after a failure too; otherwise the flag would stay set and later calls would
          // never send a request.
          this.isRequesting = false;
          this.isLoading.next(false);
        }),
      )
      .subscribe({ next: (dashboards) => this.apply(dashboards), error: () => this.errorState.next(true) });
  }

  updateDashboardName(name: string): Observable<void> {
    // The id is taken at the call, but nothing is sent until the caller subscribes.
    return this.change(
      this.dashboardId.value,
      (id) => this.gateway.patchDashboard(id, [{ op: 'replace', path: 'title', value: name }]),
      ({ metadata }) => ({ metadata: { ...metadata, title: name } }),
    ).pipe(
      map(() => {
        // The title was assigned in place, which no subject notices. Emitting the same array again
        // brings it to the subscribers.
        this.dashboards.next(this.dashboards.value);
        this.nameUpdateError.next(false);
      }),
      tap({
        error: (error) => {
          this.nameUpdateError.next(true);
          this.logger.error(renameFailure, source, error);
        },
      }),
    );
  }

  /** Also when the dashboard is no longer shown. */
  updateDashboardPayload(dashboardId: string, payload: DashboardPayload): Observable<unknown> {
    return this.change(
      dashboardId,
      (id) => this.gateway.updateDashboardPayload(id, payload),
      () => ({ payload }),
    ).pipe(tap({ error: (error) => this.logger.error('Failed to update dashboard payload', source, error) }));
  }

  /** A list that was asked for before a change ended may be that of before the change. */
  private latestDashboards(): Observable<Dashboard[]> {
    // Taken before the request and compared after it. If it was 2 and a rename ended meanwhile,
    // the field is 3, so the answer is dropped and the list requested again, until no change ends
    // during a request.
    const { endedChanges } = this;
    return this.gateway
      .getDashboards()
      .pipe(switchMap((dashboards) => (endedChanges === this.endedChanges ? of(dashboards) : this.latestDashboards())));
  }

  /**
   * Undefined also for a dashboard whose data is null, which keeps it out of dashboard$.
   */
  private get current(): Dashboard | undefined {
    return this.dashboards.value.find(({ id, payload }) => id === this.dashboardId.value && payload.data);
  }

  /** What can't be read must not be overwritten. When the answer comes, the list may have been loaded anew. */
  private change<Answer>(
    id: string | undefined,
    send: (id: string) => Observable<Answer>,
    changesOf: (dashboard: Dashboard) => Partial<Dashboard>,
  ): Observable<Answer> {
    // A function, not a list, because it has to look again when the answer arrives.
    const held = () => this.dashboards.value.filter((dashboard) => dashboard.id === id);
    return defer(() => {
      // Thrown inside defer, so it reaches the caller as an error of the observable. An id that is
      // not in the list passes and is sent; its answer then changes nothing here.
      if (!id || held().some(({ payload }) => !payload.data)) throw new Error('No dashboard is loaded.');
      return send(id).pipe(
        tap(() => {
          for (const dashboard of held()) Object.assign(dashboard, changesOf(dashboard));
        }),
        finalize(() => this.endedChanges++),
      );
    });
  }

  private createDefaultDashboard(): Observable<Dashboard[]> {
    this.logger.info('No dashboards found, creating default dashboard', source);
    // Only the id is used from the answer. The content is a clone, because widget ids and later
    // changes are written into held dashboards and would otherwise alter the shared constant.
    return this.gateway.createDashboard(DEFAULT_DASHBOARD).pipe(
      tap({
        next: ({ id }) => this.logger.info('Dashboard created successfully', source, { dashboardId: id }),
        error: (error) => this.logger.error('Failed to create dashboard', source, error),
      }),
      map(({ id }) => [{ ...structuredClone(DEFAULT_DASHBOARD), id }]),
    );
  }

  private apply(dashboards: Dashboard[]): void {
    // A reload keeps the shown dashboard if it is still listed, else takes the first: with b
    // shown, a list of a and c switches to a.
    const shown = dashboards.find(({ id }) => id === this.dashboardId.value) ?? dashboards[0];
    if (!shown?.payload.data) this.logger.error('The stored dashboard cannot be read', source, shown?.id);
    if (shown?.id !== this.dashboardId.value) this.dashboardId.next(shown?.id);
    // Settled before the list goes out, so whoever reacts to the list finds the matching error
    // state.
    this.errorState.next(!shown?.payload.data);
    this.dashboards.next(dashboards);
  }
}
