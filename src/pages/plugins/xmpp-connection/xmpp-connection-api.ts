/*
 * Publishes the events of the service and whether it is connected. While a user is signed in,
 * stayConnected decides when another connection is due, connect opens it and hands it over with
 * its first event, and followNewest joins old and new into one stream. That stream feeds the
 * events subject, which stayConnected in turn watches for signs of life. Failed attempts and a
 * lost connection both go through tryAgain.
 */
import { Injectable, inject } from '@angular/core';
import {
  BehaviorSubject,
  defer,
  distinctUntilChanged,
  EMPTY,
  filter,
  type MonoTypeOperatorFunction,
  map,
  merge,
  type Observable,
  retry,
  Subject,
  shareReplay,
  skipWhile,
  startWith,
  switchAll,
  switchMap,
  take,
  takeUntil,
  tap,
  timeout,
  timer,
} from 'rxjs';
import { type ServiceEvent, signOfLifeIntervalMs, unauthorizedCloseCode } from '#shared/service-api/events';
import { scopes } from '#shared/service-api/scopes';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { CORE_API, injectConfiguration } from '../registry/plugin-context';
import { eventSocketUrl, openEventSocket, SocketClosedError } from './event-socket';
import { followNewest } from './follow-newest';

export type ConnectionStatus = 'Connected' | 'Disconnected';

/**
 * Covers getting the token and the first event together, and serves as the delay of last resort in
 * delayBefore.
 */
const greetingTimeout = 10_000;
/**
 * Two signs in a row have to be missing, and the second gets half an interval to be late.
 */
const longestSilence = 2.5 * signOfLifeIntervalMs;

/** Keeps the connection on which the service pushes its events, for as long as a user is signed in. */
@Injectable({ providedIn: 'root' })
export class XmppConnectionApi {
  private readonly coreApi = inject(CORE_API);
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly configuration = injectConfiguration('xmppConnection');
  private readonly status = new BehaviorSubject<ConnectionStatus>('Disconnected');
  private readonly events = new Subject<ServiceEvent>();
  /**
   * Handed to tryGetToken on the next attempt, so that it learns which token the service turned
   * down.
   */
  private refusedToken?: string;

  /**
   * Every 'alive' sets 'Connected' again, which subscribers should not see as a change.
   */
  readonly status$ = this.status.pipe(distinctUntilChanged());
  readonly events$ = this.events.asObservable();

  start(): void {
    this.authentication.registerT1Scopes([scopes.events]);
    this.authentication.login$.subscribe(() => {
      const url = eventSocketUrl(this.configuration.core.apiUrl);
      this.coreApi.diagnosticService.registerDiagnosticHandlers([{ name: 'Account events', url, type: 'WebSocket' }]);
    });
    this.authentication.loggedIn$
      .pipe(
        tap(() => this.status.next('Disconnected')),
        switchMap((loggedIn) => (loggedIn ? this.stayConnected() : EMPTY)),
      )
      .subscribe((event) => {
        // An 'alive' counts as well: after a failed attempt to replace a connection that still
        // serves, it brings the status back. It is set first, so whoever handles the event already
        // finds the new status.
        if (event.type === 'ready' || event.type === 'alive') this.status.next('Connected');
        this.events.next(event);
      });
  }

  /**
   * After a sleep, a cut or a change of the network, a connection that leads nowhere looks sound for minutes. It serves
   * until the next one does.
   */
  private stayConnected(): Observable<ServiceEvent> {
    const { networkService, desktopState } = this.coreApi;
    // Skips the online state at the start, since startWith below already causes the first
    // connection. Of true, false, true only the last passes.
    const backOnline$ = networkService.isOnline$.pipe(skipWhile(Boolean), filter(Boolean));
    const anew$ = merge(backOnline$, desktopState.localTimeChanged$).pipe(
      startWith(undefined),
      map(() => this.connect().pipe(this.tryAgain())),
    );
    // followNewest lets no 'alive' of a replaced connection through, so these come from the newest
    // one.
    const signOfLife$ = this.events.pipe(filter(({ type }) => type === 'alive'));
    const afterSilence$ = signOfLife$.pipe(
      switchMap(() => timer(longestSilence)),
      // A service that stalls for half a minute is not gone. When it goes on, nobody needs to connect anew.
      map(() => this.connect(2 * greetingTimeout).pipe(this.tryAgain(), takeUntil(signOfLife$))),
    );
    // switchAll gives up an attempt still under way when another begins, but not the connection
    // that serves, which followNewest holds. The outer tryAgain acts when that one fails, and
    // subscribes to everything anew.
    return followNewest(merge(anew$, afterSilence$).pipe(switchAll())).pipe(this.tryAgain());
  }

  /** Gives the events of a connection once the first has come. */
  private connect(patience = greetingTimeout): Observable<Observable<ServiceEvent>> {
    const { authorizator } = this.authentication.getCachedT1AuthorizedHttpClient();
    // defer reads refusedToken at each retry; otherwise the value from the first attempt would be
    // used throughout.
    return defer(() => authorizator.tryGetToken(this.refusedToken)).pipe(
      take(1),
      switchMap(({ accessToken }) => {
        // The first event is used up to prove that the connection works, so it is replayed to the
        // subscriber that takes over. That one subscribes before take(1) lets go; refCount would
        // otherwise close the socket in between.
        const events$ = openEventSocket(this.configuration.core.apiUrl, accessToken).pipe(
          tap({
            error: (error) => {
              if (error instanceof SocketClosedError && error.code === unauthorizedCloseCode)
                this.refusedToken = accessToken;
            },
          }),
          shareReplay({ bufferSize: 1, refCount: true }),
        );
        return events$.pipe(map(() => events$));
      }),
      take(1),
      timeout(patience),
    );
  }

  private tryAgain<Value>(): MonoTypeOperatorFunction<Value> {
    return retry({
      resetOnSuccess: true,
      // The count starts again at 1 after a success. The status falls even if an older connection
      // still serves, until its next 'alive'.
      delay: (error, attempt) => {
        this.status.next('Disconnected');
        this.coreApi.logger.warn('[XmppConnection] No connection to the service', { attempt, error });
        return timer(this.delayBefore(attempt));
      },
    });
  }

  /**
   * The first rule that covers the attempt wins, so limits must ascend. With 1000 ms up to attempt
   * 3 and then 5000 ms without a limit, attempt 3 waits 1000 and attempt 4 waits 5000. Past all
   * limits the last rule holds; an empty list gives 10 seconds.
   */
  private delayBefore(attempt: number): number {
    const { reconnectDelays } = this.configuration.plugin;
    const rule = reconnectDelays.find(({ attemptNumber = Infinity }) => attempt <= attemptNumber);
    return (rule ?? reconnectDelays.at(-1))?.delay ?? greetingTimeout;
  }
}
