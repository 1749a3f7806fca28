import { Injectable, inject } from '@angular/core';
import {
  concatMap,
  connect,
  defer,
  distinctUntilChanged,
  map,
  merge,
  type Observable,
  ReplaySubject,
  Subject,
  share,
  shareReplay,
  switchMap,
  takeUntil,
  tap,
} from 'rxjs';
import { DesktopStateEvents, DesktopStateQueries } from '#shared/channels/names';
import type { DesktopState, FocusState, VisibilityState } from '#shared/channels/types';
import { LoggerService } from '#shared/logging/logger-service';
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import { filterDefined } from '#shared/streams/filter-defined';
import { BridgeChannelAdapter } from '../../common/bridge/bridge-channel-adapter';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { LocalTimeService } from '../time/local-time-service';
import { TickService } from '../time/tick-service';
import { FakedSystemState } from './faked-system-state';

const doNotDisturbIntervalSeconds = 5;

/** What the user and the main window are doing, as the main process sees it. Nothing flows before `initialize`. */
@Injectable({ providedIn: 'root' })
export class HostDesktopStateService {
  private readonly bridge = inject(BridgeChannelAdapter);
  private readonly configuration = inject(ConfigurationGateway);
  private readonly ticks = inject(TickService);
  private readonly localTime = inject(LocalTimeService);
  private readonly faked = inject(FakedSystemState);
  private readonly logger = createPrefixedLogger('[DesktopStateService]', inject(LoggerService));
  private readonly started = new ReplaySubject<void>(1);
  private readonly activityAnswers = new Subject<DesktopState>();

  readonly desktopActivityState$: Observable<DesktopState> = this.activityAnswers.pipe(
    map((answer) => (this.isTimeoutSuppressed ? 'idle' : (this.faked.sessionState ?? answer))),
    distinctUntilChanged(),
    shareReplay({ bufferSize: 1, refCount: true }),
  );

  readonly windowFocusState$ = this.follow<FocusState>(
    () => this.bridge.invoke(DesktopStateQueries.FocusState),
    this.bridge.stream(DesktopStateEvents.FocusStateChanged),
  );

  readonly windowDisplayState$ = this.follow<VisibilityState>(
    () => this.bridge.invoke(DesktopStateQueries.VisibilityState),
    this.bridge.stream(DesktopStateEvents.VisibilityStateChanged),
  );

  readonly systemDoNotDisturb$: Observable<boolean> = this.started.pipe(
    switchMap(() => this.ticks.getInterval(doNotDisturbIntervalSeconds)),
    concatMap(() => this.askDoNotDisturb()),
    distinctUntilChanged(),
    tap((state) => this.logger.debug('systemDndState:', state)),
    shareReplay(1),
  );

  readonly localTimeChanged$: Observable<number> = this.started.pipe(
    switchMap(() => this.localTime.localTimeChanged$),
    tap((jump) =>
      this.logger.info('Local time has changed', { prev: new Date(Date.now() - jump), current: new Date() }),
    ),
    share(),
  );

  get isTimeoutSuppressed(): boolean {
    return this.faked.awaySeconds >= this.configuration.idleTimeoutInMs / 1000;
  }

  initialize(): void {
    this.ticks
      .getInterval(this.configuration.desktopStateInterval)
      .pipe(switchMap(() => this.askActivity()))
      .subscribe(this.activityAnswers);
    void this.askDoNotDisturb().then((state) => this.logger.debug('initial systemDndState:', state));
    this.started.next();
  }

  private askActivity(): Promise<DesktopState> {
    const thresholdSeconds = this.faked.awaySeconds || this.configuration.idleTimeoutInMs / 1000;
    return this.answerOr('unknown', this.bridge.invoke(DesktopStateQueries.IdleState, thresholdSeconds));
  }

  private askDoNotDisturb(): Promise<boolean> {
    return this.answerOr(false, this.bridge.invoke(DesktopStateQueries.DNDState));
  }

  /** A change that is pushed before the answer arrives is newer than the answer. */
  private follow<State>(ask: () => Promise<State>, pushes$: Observable<[state: State]>): Observable<State> {
    const answer$ = defer(() => this.answerOr(undefined, ask()));
    const state$ = pushes$.pipe(
      map(([state]) => state),
      connect((pushed$) => merge(answer$.pipe(takeUntil(pushed$)), pushed$)),
    );
    return this.started.pipe(
      switchMap(() => state$),
      filterDefined(),
      distinctUntilChanged(),
      shareReplay(1),
    );
  }

  private answerOr<Answer>(fallback: Answer, request: Promise<Answer>): Promise<Answer> {
    return request.catch((error) => {
      this.logger.warn('The main process gave no state', error);
      return fallback;
    });
  }
}
