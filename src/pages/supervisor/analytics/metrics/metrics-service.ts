/*
 * Keeps one shared entry per distinct metric, subscribes it at the hub and fetches its value over
 * REST. A dashboard registers its metrics in bulk, and widgets then join them through
 * subscribeMetric or register one of their own. A hub update carries just an id and triggers a
 * fetch, whose answer reaches the widgets through the entry's BehaviorSubject. Failed requests are
 * repeated with pauses, and a known value stays visible meanwhile. Each subscribeMetric needs a
 * matching unsubscribeMetric, since the last one removes the entry.
 */
import { computed, Injectable, inject, type OnDestroy, signal } from '@angular/core';
import {
  BehaviorSubject,
  defer,
  distinctUntilChanged,
  EMPTY,
  filter,
  finalize,
  map,
  merge,
  type Observable,
  retry,
  Subject,
  Subscription,
  skip,
  switchMap,
  throttle,
  timer,
} from 'rxjs';
import type {
  MetricDescriptor,
  MetricDto,
  MetricsResponse,
  MetricUpdateEvent,
  MetricValue,
} from '#shared/contact-center/dashboard';
import { growingPause } from '#shared/values/growing-pause';
import { newGuid } from '#shared/values/new-guid';
import { type Dashboard, widgetsOf } from '../dashboards/dashboard';
import { DashboardService } from '../dashboards/dashboard-service';
import { SocketApiGateway } from '../hub/socket-api-gateway';
import { MetricsApiGateway } from '../rest/gateways';
import { RtdLogger } from '../rtd-logger';
import { WidgetErrorCode } from '../widget-error-code';
import { convertToMetricDto, generateMetricKey, type MetricData } from './metric-data';

const source = 'MetricsService';
/**
 * Despite its name it feeds a throttle: the first request goes out at once, and later ones wait.
 */
const FETCH_DEBOUNCE_TIME = 1000;
const bulkFetchDelay = 3000;
const patienceMs = 4000;
const longestPauseMs = 30_000;

/**
 * The same object sits in both maps. Its uid is made anew at each registration, so an answer to a
 * dropped entry cannot reach a later one with the same key.
 */
interface Entry {
  key: string;
  uid: string;
  data: BehaviorSubject<MetricData>;
  /** How many widgets hold it. */
  count: number;
  fetches: Subject<void>;
  /** Whether a request of its own is on the wire. */
  isAsked: BehaviorSubject<boolean>;
}

const dtoOf = ({ data }: Entry) => convertToMetricDto(data.value);

/** The current value of every metric that is shown. The hub only says that one has changed; the value is fetched. */
@Injectable()
export class MetricsService implements OnDestroy {
  private readonly socket = inject(SocketApiGateway);
  private readonly api = inject(MetricsApiGateway);
  private readonly dashboard$ = inject(DashboardService).dashboard$;
  private readonly logger = inject(RtdLogger);
  /**
   * Widgets find an entry by key, answers and hub events by uid. register and drop change both
   * maps together.
   */
  private readonly byKey = new Map<string, Entry>();
  private readonly byUid = new Map<string, Entry>();
  private readonly registeredDashboardId = new BehaviorSubject<string | undefined>(undefined);
  private readonly life = new Subscription();
  private readonly isCut = signal(false);
  /** Metrics that still show a value although their latest request has failed. */
  private readonly outdated = signal<ReadonlySet<string>>(new Set());

  readonly isOutdated = computed(() => this.isCut() || this.outdated().size > 0);

  initialize(): void {
    this.logger.info('MetricsService initialized', source);
    // skip(1) drops the state at the time of subscribing, and distinctUntilChanged a repeated
    // false. If the hub is still down at that time, the first connection counts as a reconnection
    // too.
    const reconnected$ = this.socket.connected$.pipe(distinctUntilChanged(), skip(1), filter(Boolean));
    this.life.add(this.socket.metricUpdated$.subscribe((event) => this.onMetricUpdated(event)));
    this.life.add(this.dashboard$.subscribe((dashboard) => this.processDashboardMetrics(dashboard)));
    this.life.add(this.socket.connected$.subscribe((isConnected) => this.isCut.set(!isConnected)));
    // What changed meanwhile was announced to nobody.
    this.life.add(reconnected$.subscribe(() => this.fetchAll([...this.byKey.values()])));
  }

  /** True once the dashboard's metrics are registered and under way, which is before any value has come. */
  hasInitialMetricsFetched(dashboardId: string): Observable<boolean> {
    return this.registeredDashboardId.pipe(
      map((id) => id === dashboardId),
      distinctUntilChanged(),
    );
  }

  /**
   * Unsubscribing from the returned stream does not lower the count. The caller has to pass the id
   * found in the data to unsubscribeMetric.
   */
  subscribeMetric(metric: MetricDescriptor): Observable<MetricData> {
    const key = generateMetricKey(metric);
    let entry = this.byKey.get(key);
    if (!entry) {
      this.logger.log('Metric not found in service, registering dynamically:', source, { key });
      entry = this.register(metric);
      // Comes before the fetch, so that a change after the value was read is still announced.
      this.initiateSocketSubscription(entry);
      entry.fetches.next();
    } else if (entry.data.value.error) {
      // A new widget clears the old error and gives the metric another try. An entry without an
      // error is shared as it stands, with no new request.
      entry.data.next({ ...entry.data.value, error: undefined });
      entry.fetches.next();
    }
    // The count is raised inside this log call, so the line must not be removed as mere logging.
    this.logger.log('Metric subscription count updated:', source, { key, newCount: ++entry.count });
    return entry.data.asObservable();
  }

  unsubscribeMetric(metricUid: string): void {
    const entry = this.byUid.get(metricUid);
    if (!entry) {
      this.logger.warn('Attempted to unregister metric with unknown UID:', source, metricUid);
    } else if (entry.count > 1) {
      // Here too the count changes inside the log call.
      this.logger.log('Metric subscription count decreased:', source, { key: entry.key, newCount: --entry.count });
    } else {
      const { key } = entry;
      this.logger.log('Last subscriber unregistered, cleaning up metric:', source, { key, metricUid });
      // The subscribe is what sends the message, because the gateway's call is deferred. The entry
      // is dropped below without waiting for the answer.
      this.socket.unsubscribeToMetric({ metrics: [dtoOf(entry)] }).subscribe({
        complete: () => this.logger.log('Socket unsubscribed for metric:', source, { key, metricUid }),
        error: (error) => this.logger.error('Error unsubscribing from socket:', source, { key, metricUid, error }),
      });
      this.drop(entry);
    }
  }

  /** The hub's connection ends with this service, and its subscriptions with it. */
  ngOnDestroy(): void {
    this.logger.info('MetricsService destroying...', source);
    // Ends the dashboard stream and the timers first, so that nothing registers or fetches while
    // the entries are dropped. Deleting from a Map during its own iteration is allowed.
    this.life.unsubscribe();
    this.logger.info('Clearing previous metrics', source);
    for (const entry of this.byKey.values()) this.drop(entry);
  }

  private processDashboardMetrics(dashboard: Dashboard): void {
    this.logger.info('Processing dashboard metrics', source, { dashboardId: dashboard.id });
    // register runs within the loop, so a second widget with the same metric finds the key and
    // adds nothing. These entries start with a count of 0 and wait for their widgets.
    const collected = widgetsOf(dashboard).flatMap(({ metric }) =>
      this.byKey.has(generateMetricKey(metric)) ? [] : this.register(metric),
    );
    if (collected.length === 0) {
      this.logger.info('No new metrics to register or fetch for this dashboard.', source);
    } else {
      this.initiateBulkSocketSubscription(collected);
      this.logger.info('Fetching bulk metrics for new dashboard registrations', source, collected.map(dtoOf));
      // It outlasts further values of the dashboard, which find these metrics registered and fetch nothing.
      this.life.add(timer(bulkFetchDelay).subscribe(() => this.fetchAll(collected)));
    }
    // Comes after the registration, so that a widget waiting for this id finds its entry and does
    // not register the metric by itself.
    this.registeredDashboardId.next(dashboard.id);
  }

  private register(metric: MetricDescriptor): Entry {
    const uid = newGuid();
    const data = new BehaviorSubject<MetricData>({ id: uid, metric, value: null });
    const entry: Entry = {
      key: generateMetricKey(metric),
      uid,
      data,
      count: 0,
      fetches: new Subject(),
      isAsked: new BehaviorSubject(false),
    };
    this.byKey.set(entry.key, entry);
    this.byUid.set(uid, entry);
    // A request that each change cancelled would never be answered by a slow service. But one that hangs is replaced.
    const isFree = () =>
      timer(FETCH_DEBOUNCE_TIME).pipe(
        switchMap(() => merge(entry.isAsked.pipe(filter((asked) => !asked)), timer(patienceMs))),
      );
    // Changes that come while it is blocked shrink to one trailing fetch, and switchMap then drops
    // what is still running, be it a request or the pause before a retry.
    entry.fetches
      .pipe(
        throttle(isFree, { leading: true, trailing: true }),
        switchMap(() => this.fetchMetric(entry)),
      )
      .subscribe((value) => this.handleSingleMetricResponse(value));
    return entry;
  }

  private drop({ key, uid, data, fetches }: Entry): void {
    // Leaves the maps before the streams complete. Completing fetches does not cancel a running
    // request, but its late answer finds no entry, and persist does not send it again.
    this.byKey.delete(key);
    this.byUid.delete(uid);
    this.setOutdated(uid, false);
    fetches.complete();
    data.complete();
  }

  private onMetricUpdated({ id }: MetricUpdateEvent): void {
    const entry = this.byUid.get(id);
    if (!entry) {
      this.logger.warn('Received update for unknown metric UID:', source, id);
      return;
    }
    this.logger.info('Refreshing metric data due to socket update:', source, { metricId: id, metricKey: entry.key });
    entry.fetches.next();
  }

  private initiateBulkSocketSubscription(entries: Entry[]): void {
    const dtos = entries.map(dtoOf);
    this.logger.info('Bulk subscribing to socket for metrics', source, dtos);
    // With the hub down this fails during the call, and the entries show an error until a value is
    // fetched. The gateway has kept the payload and sends it at the next connection.
    this.socket.subscribeToMetric({ metrics: dtos }).subscribe({
      complete: () => this.logger.log('Bulk socket subscription completed for dashboard metrics', source, { dtos }),
      error: (error) => {
        this.logger.error('Error creating bulk socket subscription', source, { error, dtos });
        for (const entry of entries) this.fail(entry, WidgetErrorCode.SOCKET_SUBSCRIPTION_FAILED);
      },
    });
  }

  private initiateSocketSubscription(entry: Entry): void {
    const metricId = entry.uid;
    this.socket.subscribeToMetric({ metrics: [dtoOf(entry)] }).subscribe({
      complete: () => this.logger.log('Socket subscribed for metric:', source, { metricId }),
      error: (error) => {
        this.fail(entry, WidgetErrorCode.SOCKET_SUBSCRIPTION_FAILED);
        this.logger.error('Error creating metric socket subscription', source, { metricId, error });
      },
    });
  }

  /**
   * One request serves all entries, and its values are matched by id. Their order does not matter,
   * and an entry the answer leaves out keeps its state.
   */
  private fetchAll(entries: Entry[]): void {
    const answer$ = this.persist(entries, 'Error fetching bulk dashboard metrics:', (dtos) =>
      this.api.getAllMetrics(dtos),
    );
    this.life.add(
      answer$.subscribe(({ metrics }) => {
        for (const value of metrics) this.handleSingleMetricResponse(value);
      }),
    );
  }

  private fetchMetric(entry: Entry): Observable<MetricValue> {
    return this.persist([entry], 'Error fetching single metric:', () => {
      // Set within send, and so again at each retry. finalize resets it on an answer, an error or
      // a cancellation, so the flag is false during the pause between attempts.
      entry.isAsked.next(true);
      return this.api.getMetric(dtoOf(entry)).pipe(finalize(() => entry.isAsked.next(false)));
    }).pipe(
      switchMap(({ metrics }) => {
        // An empty answer is no error to retry, so it is not asked for again until the next
        // trigger.
        if (metrics.length === 0) {
          this.logger.warn('Received empty metrics array from getMetric:', source, { metricDto: dtoOf(entry) });
          this.fail(entry, WidgetErrorCode.METRIC_FAILED);
        }
        return metrics.slice(0, 1);
      }),
    );
  }

  /** Sends the request until it is answered, for those that are still shown. */
  private persist(
    entries: Entry[],
    failure: string,
    send: (dtos: MetricDto[]) => Observable<MetricsResponse>,
  ): Observable<MetricsResponse> {
    // The list is filtered anew at each attempt, so metrics dropped during a pause are left out.
    // If none remain, EMPTY completes and ends the retrying.
    return defer(() => {
      const shown = entries.filter(({ uid }) => this.byUid.has(uid));
      return shown.length > 0 ? send(shown.map(dtoOf)) : EMPTY;
    }).pipe(
      retry({
        // Errors end here and do not reach the subscribers. One that got through would end the
        // entry's fetch stream for good. RxJS counts failures from 1, which gives growingPause its
        // first argument.
        delay: (error, failures) => {
          this.logger.error(failure, source, error);
          for (const entry of entries) this.fail(entry, WidgetErrorCode.METRIC_FAILED);
          return timer(growingPause(failures, longestPauseMs));
        },
      }),
    );
  }

  private handleSingleMetricResponse({ id: uid, value }: MetricValue): void {
    const entry = this.byUid.get(uid);
    if (!entry) {
      this.logger.warn('No subject found for single metric response:', source, { uid });
    } else if (value === undefined) {
      this.logger.info(`Single metric ${entry.key} updated with no value.`, source);
      this.fail(entry, WidgetErrorCode.METRIC_WITHOUT_VALUE);
    } else {
      this.logger.info(`Updated single metric ${entry.key} with value ${value}`, source);
      this.setOutdated(uid, false);
      // value and error come after the spread, so they replace the old ones while id and metric
      // stay.
      entry.data.next({ ...entry.data.value, value, error: undefined });
    }
  }

  private setOutdated(uid: string, isOutdated: boolean): void {
    // Returns early so that an unchanged mark does not notify readers. A real change needs a new
    // Set, since a signal compares by reference and would miss a change within the old one.
    if (this.outdated().has(uid) === isOutdated) return;
    const others = [...this.outdated()].filter((other) => other !== uid);
    this.outdated.set(new Set(isOutdated ? [...others, uid] : others));
  }

  private fail({ key, uid, data }: Entry, errorType: WidgetErrorCode): void {
    // A failed request says nothing against the value that is known.
    if (errorType === WidgetErrorCode.METRIC_FAILED && data.value.value !== null) {
      this.setOutdated(uid, true);
      return;
    }
    this.logger.info('Set error state for single metric:', source, { key, uid, errorType });
    // The last value is kept beside the error. A failed hub subscription or an answer without a
    // value gets here even when a value is known.
    data.next({ ...data.value, error: new Error(errorType) });
  }
}
