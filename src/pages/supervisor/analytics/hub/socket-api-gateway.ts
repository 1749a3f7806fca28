/*
 * Keeps one SignalR connection to the monitoring hub per session id and turns its callbacks into
 * streams of updates, errors and state. After initialize, each non-empty session id stops the
 * current connection and starts a new one. Metric payloads are remembered in
 * MetricSubscriptionService, so a fresh or restored connection can send them again before it is
 * announced as connected. The callbacks of a connection are ignored once it is no longer the one
 * in the connection field.
 */
import { Injectable, inject, type OnDestroy } from '@angular/core';
import { type HubConnection, HubConnectionState } from '@microsoft/signalr';
import {
  BehaviorSubject,
  defer,
  filter,
  ignoreElements,
  type Observable,
  Subject,
  type Subscription,
  share,
  tap,
  throwError,
} from 'rxjs';
import { HubConnectionFactory } from '#pages/plugins/contact-center-shared/hub/hub-connection-factory';
import {
  dashboardPaths,
  type MetricsPayload,
  type MetricUpdateEvent,
  MonitoringHub,
} from '#shared/contact-center/dashboard';
import { growingPause } from '#shared/values/growing-pause';
import { RtdApiConfigService } from '../host-gateway/rtd-api-config-service';
import { RtdAuthenticationService } from '../host-gateway/rtd-authentication-service';
import { RtdLogger } from '../rtd-logger';
import { MetricSubscriptionService } from './metric-subscription-service';

const source = 'SocketApiGateway';

/**
 * SignalR counts previous retries from 0, so growingPause gets 2, then 3, and so on, with 30 000
 * as its second argument.
 */
const reconnect = {
  nextRetryDelayInMilliseconds: ({ previousRetryCount }: { previousRetryCount: number }) =>
    // It begins at two seconds.
    growingPause(previousRetryCount + 2, 30_000),
};

/** The one connection to the monitoring hub. What a replaced connection still does changes nothing here. */
@Injectable()
export class SocketApiGateway implements OnDestroy {
  private readonly factory = inject(HubConnectionFactory);
  private readonly apiConfig = inject(RtdApiConfigService);
  private readonly sessionId$ = inject(RtdAuthenticationService).sessionId$;
  private readonly subscriptions = inject(MetricSubscriptionService);
  private readonly logger = inject(RtdLogger);
  /**
   * Starts as false and repeats its current value to a new subscriber. The same value can come
   * twice in a row, as after a lost connection that then closes, so a listener that needs real
   * changes must compare.
   */
  private readonly connectedSubject$ = new BehaviorSubject(false);
  private readonly errorsSubject$ = new Subject<unknown>();
  private readonly updates = new Subject<MetricUpdateEvent>();
  private readonly state = new BehaviorSubject({ isLoading: false, hasFailed: false });
  private connection?: HubConnection;
  /**
   * Doubles as the mark that initialize has run: while it is set, a further initialize changes
   * nothing.
   */
  private sessionWatch?: Subscription;

  readonly connected$ = this.connectedSubject$.asObservable();
  readonly errors$ = this.errorsSubject$.asObservable();
  readonly metricUpdated$ = this.updates.asObservable();
  /** Failed means that nothing tries by itself any more: after a failed start, or a close for good. */
  readonly state$ = this.state.asObservable();

  initialize(): Observable<boolean> {
    if (this.sessionWatch) {
      this.logger.info('SignalR connection already initialized or initializing.', source);
      return this.connected$;
    }
    // Read once per initialize. A changed address takes effect after disconnect and another
    // initialize, not with the next session id.
    const url = this.apiConfig.getConfig().monitoringHubUrl + dashboardPaths.hub;
    this.logger.info(`Preparing SignalR connection to ${url}`, source);
    // An empty session id is skipped, so losing the session leaves the present connection as it
    // is.
    this.sessionWatch = this.sessionId$.pipe(filter(Boolean)).subscribe((sessionId) => this.connect(url, sessionId));
    return this.connected$;
  }

  /**
   * The disconnect is needed because sessionWatch outlives a failure, and initialize would return
   * at once while it is set. hasFailed stays true during a new attempt, so isLoading is tested as
   * well, or a second call would break off a start under way.
   */
  reloadIfFailed(): void {
    if (!this.state.value.hasFailed || this.state.value.isLoading) return;
    this.disconnect();
    this.initialize();
  }

  /** Fails while the hub is down, and is made all the same at the next connection. */
  subscribeToMetric(payload: MetricsPayload): Observable<never> {
    // Recorded at once, even if nobody subscribes to the result. The call to the hub waits for a
    // subscriber.
    this.subscriptions.add(payload);
    return this.invoke(MonitoringHub.Subscribe, payload);
  }

  unsubscribeToMetric(payload: MetricsPayload): Observable<never> {
    this.subscriptions.remove(payload);
    return this.invoke(MonitoringHub.Unsubscribe, payload);
  }

  isConnected(): boolean {
    const state = this.connection?.state;
    if (state === HubConnectionState.Connected) return true;
    this.logger.warn(`SignalR not connected. Current state: ${state ?? 'Not Initialized'}`, source);
    return false;
  }

  disconnect(): void {
    // The watch ends before the connection does, so that no new session id can open another one.
    // Clearing the field lets initialize work again.
    this.sessionWatch?.unsubscribe();
    this.sessionWatch = undefined;
    if (this.connection) this.stop(this.connection);
    else this.logger.info('SignalR connection already disconnected or not initialized.', source);
  }

  ngOnDestroy(): void {
    this.logger.info('Destroying SocketApiGateway, disconnecting SignalR.', source);
    this.disconnect();
  }

  private connect(url: string, sessionId: string): void {
    this.logger.info('Processing sessionId for SignalR connection', source, { length: sessionId.length });
    if (this.connection) {
      this.logger.info('SessionId changed, recreating SignalR connection', source);
      // Not awaited: the old connection may still be closing while the new one starts. That is
      // harmless to the state, since stop has already cleared the field that ifCurrent compares
      // with.
      this.stop(this.connection);
    }
    // If the factory throws, no connection is left in the field, but the session watch lives on.
    // The next session id therefore gets a new attempt.
    try {
      const log = (line: string, isProblem: boolean) => this.logger[isProblem ? 'warn' : 'info'](line, source);
      this.connection = this.factory.create({ url, sessionId, log, reconnect });
    } catch (error) {
      this.giveUp('Failed to initialize SignalR connection.', new Error(`Authentication error: ${error}`));
      return;
    }
    this.startConnection(this.connection);
  }

  private startConnection(connection: HubConnection): void {
    // Compares at the time of the call, not of the registration. When session A gives way to B,
    // the late onclose of A finds another connection in the field, or none, and so cannot mark B
    // as failed.
    const ifCurrent =
      <Value>(handle: (value: Value) => void) =>
      (value: Value) => {
        if (connection === this.connection) handle(value);
      };
    // The handlers are attached before start, so that nothing the hub sends right after connecting
    // is missed.
    connection.onclose(ifCurrent((error) => this.onClose(error)));
    connection.onreconnecting(ifCurrent((error) => this.onReconnecting(error)));
    connection.onreconnected(
      ifCurrent((id) => this.onConnected(`SignalR connection re-established. New Connection ID: ${id}`)),
    );
    connection.on(
      MonitoringHub.Updated,
      ifCurrent((event: MetricUpdateEvent) => {
        this.logger.info(`Received ${MonitoringHub.Updated}`, source, event);
        this.updates.next(event);
      }),
    );

    this.logger.info('Starting SignalR connection...', source);
    // hasFailed is carried over, so after a failure it stays true until onConnected clears it.
    this.state.next({ ...this.state.value, isLoading: true });
    // SignalR's automatic reconnect does not cover a first start that fails, so this ends in
    // giveUp. If the connection was replaced meanwhile, the rejection is dropped without a report.
    connection.start().then(
      ifCurrent(() =>
        this.onConnected(`SignalR connection established successfully. Connection ID: ${connection.connectionId}`),
      ),
      ifCurrent((error) => this.giveUp('SignalR initial start failed.', error)),
    );
  }

  private stop(connection: HubConnection): void {
    // Cleared before stop is called, so the onclose that follows is ignored and a wanted stop does
    // not count as a failure in state$.
    this.connection = undefined;
    this.connectedSubject$.next(false);
    this.logger.info('Disconnecting SignalR explicitly...', source);
    connection.stop().then(
      () => this.logger.info('SignalR connection stopped successfully.', source),
      (error) => this.report('Error stopping SignalR connection.', error),
    );
  }

  private onConnected(message: string): void {
    this.logger.info(message, source);
    // Subscriptions go out before true is emitted. A listener that fetches values on true thus
    // does so after the hub was asked to announce changes, and a payload it adds then is not sent
    // twice.
    this.resubscribeAllMetrics();
    this.state.next({ isLoading: false, hasFailed: false });
    this.connectedSubject$.next(true);
  }

  /**
   * state$ is left alone, because SignalR is still trying by itself. Only connected$ turns false.
   */
  private onReconnecting(error?: Error): void {
    this.logger.warn('SignalR connection lost, attempting to reconnect...', source, error);
    this.connectedSubject$.next(false);
    if (error) this.errorsSubject$.next(error);
  }

  /**
   * Reached for a close that this class did not ask for. Without an error, the state turns to
   * failed but errors$ stays silent.
   */
  private onClose(error?: Error): void {
    this.logger.warn('SignalR connection closed.', source, error);
    this.connectedSubject$.next(false);
    this.state.next({ isLoading: false, hasFailed: true });
    if (error) this.report('SignalR connection closed due to error.', error);
  }

  /**
   * Runs after the first connection too, and so sends what was recorded while the hub was down.
   * Payloads are sent separately: if one is refused, the others still go out, and it stays
   * recorded for the next connection.
   */
  private resubscribeAllMetrics(): void {
    for (const payload of this.subscriptions.getAll()) {
      this.connection?.invoke(MonitoringHub.Subscribe, payload).then(
        () => this.logger.info('Resubscribed to metrics on reconnect', source, payload),
        (error) => this.logger.error('Error resubscribing to metrics', source, error),
      );
    }
  }

  private invoke(method: string, payload: MetricsPayload): Observable<never> {
    const { connection } = this;
    // Checked when the method is called, not on subscription. When the hub is down, errors$ hears
    // of it at once, even if nobody subscribes to the returned stream.
    if (!this.isConnected() || !connection) {
      const error = new Error('SignalR not connected. Please try again.');
      this.errorsSubject$.next(error);
      return throwError(() => error);
    }
    // Nothing is sent without a subscriber. Those who subscribe while the call is running share
    // it, but one who comes after its end sends it again. The hub's answer is dropped, so success
    // shows as completion.
    return defer(() => {
      this.logger.info(`Invoking ${method}`, source, payload);
      return connection.invoke(method, payload);
    }).pipe(
      tap({
        next: () => this.logger.info(`Successfully invoked ${method}`, source),
        error: (error) => this.report(`Error invoking ${method}`, error),
      }),
      ignoreElements(),
      share(),
    );
  }

  private giveUp(message: string, error: unknown): void {
    this.report(message, error);
    this.state.next({ isLoading: false, hasFailed: true });
  }

  private report(message: string, error: unknown): void {
    this.logger.error(message, source, error);
    this.errorsSubject$.next(error);
  }
}
