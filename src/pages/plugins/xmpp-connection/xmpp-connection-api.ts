import { Injectable, inject } from '@angular/core';
import {
  BehaviorSubject,
  defer,
  distinctUntilChanged,
  EMPTY,
  filter,
  type Observable,
  race,
  retry,
  Subject,
  skipWhile,
  switchMap,
  take,
  tap,
  timeout,
  timer,
} from 'rxjs';
import { type ServiceEvent, unauthorizedCloseCode } from '#shared/service-api/events';
import { scopes } from '#shared/service-api/scopes';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { CORE_API, injectConfiguration } from '../registry/plugin-context';
import { eventSocketUrl, openEventSocket, SocketClosedError } from './event-socket';

export type ConnectionStatus = 'Connected' | 'Disconnected';

const greetingTimeout = 10_000;

/** Keeps the connection on which the service pushes its events, for as long as a user is signed in. */
@Injectable({ providedIn: 'root' })
export class XmppConnectionApi {
  private readonly coreApi = inject(CORE_API);
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly configuration = injectConfiguration('xmppConnection');
  private readonly status = new BehaviorSubject<ConnectionStatus>('Disconnected');
  private readonly events = new Subject<ServiceEvent>();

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
        if (event.type === 'ready') this.status.next('Connected');
        this.events.next(event);
      });
  }

  private stayConnected(): Observable<ServiceEvent> {
    const { authorizator } = this.authentication.getCachedT1AuthorizedHttpClient();
    const backOnline$ = this.coreApi.networkService.isOnline$.pipe(skipWhile(Boolean), filter(Boolean));
    let refusedToken: string | undefined;
    return defer(() => authorizator.tryGetToken(refusedToken)).pipe(
      take(1),
      switchMap(({ accessToken }) =>
        openEventSocket(this.configuration.core.apiUrl, accessToken).pipe(
          tap({
            error: (error) => {
              if (error instanceof SocketClosedError && error.code === unauthorizedCloseCode)
                refusedToken = accessToken;
            },
          }),
        ),
      ),
      timeout({ first: greetingTimeout }),
      retry({
        resetOnSuccess: true,
        delay: (error, attempt) => {
          this.status.next('Disconnected');
          this.coreApi.logger.warn('[XmppConnection] No connection to the service', { attempt, error });
          return race(timer(this.delayBefore(attempt)), backOnline$);
        },
      }),
    );
  }

  private delayBefore(attempt: number): number {
    const { reconnectDelays } = this.configuration.plugin;
    const rule = reconnectDelays.find(({ attemptNumber = Infinity }) => attempt <= attemptNumber);
    return (rule ?? reconnectDelays.at(-1))?.delay ?? greetingTimeout;
  }
}
