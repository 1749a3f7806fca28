import { HttpClient } from '@angular/common/http';
import { Injectable, inject, signal } from '@angular/core';
import {
  BehaviorSubject,
  exhaustMap,
  filter,
  firstValueFrom,
  interval,
  type Observable,
  race,
  Subject,
  share,
  timer,
} from 'rxjs';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { filterDefined } from '#shared/streams/filter-defined';
import { AllTrueAwaiter } from '../../common/all-true-awaiter';
import { PluginBus } from '../bus/plugin-bus';
import { CORE_API, injectConfiguration } from '../registry/plugin-context';
import { AuthorizedHttpClient } from './authorized-http-client';
import type { OpenIdClient, Tokens } from './openid-client';
import { Session } from './session';
import type { FailureReason, SignInFailure } from './sign-in-failure';

export type AuthenticationStatus = 'Not Authenticated' | 'Authenticated' | 'Authentication Failed';

export interface AuthenticationState {
  status: AuthenticationStatus;
  /** Of the signed-in user. */
  claims?: { sub: string; [name: string]: unknown };
}

/** How long a sign-in waits for what the plugins want to know before it. */
const preparationLimitMs = 1500;

/** Shorter than the time before its end in which a token is renewed. */
const tokenCheckIntervalMs = 15_000;

/** Who is signed in, and requests in their name. `SignInFlow` is how somebody gets there. */
@Injectable({ providedIn: 'root' })
export class AuthenticationPluginApi {
  private readonly coreApi = inject(CORE_API);
  private readonly bus = inject(PluginBus);
  private readonly state = new BehaviorSubject<AuthenticationState>({ status: 'Not Authenticated' });
  private readonly loggedIn = new BehaviorSubject(false);
  private readonly authorized = new BehaviorSubject(false);
  private readonly preparations = new AllTrueAwaiter();
  private readonly logins = new Subject<void>();
  private readonly logouts = new Subject<void>();
  private readonly client = new AuthorizedHttpClient(
    inject(HttpClient),
    injectConfiguration('authentication').plugin,
    () => this.session,
  );
  private session?: Session;

  /** True while requests can be made: from the tokens on, a moment before `loggedIn$`. */
  readonly authorized$ = this.authorized.asObservable();
  readonly state$ = this.state.asObservable();
  readonly loggedIn$ = this.loggedIn.asObservable();
  readonly login$ = this.logins.asObservable();
  readonly logout$ = this.logouts.asObservable();

  /** The token at each check. The checks renew it in time, and end a session that was refused while somebody worked. */
  readonly accessToken$ = interval(tokenCheckIntervalMs).pipe(
    filter(() => this.loggedIn.value),
    exhaustMap(() => {
      this.session?.expire();
      // A failed renewal is tried again at the next turn.
      return this.getAccessToken().catch(() => undefined);
    }),
    // A meeting that gets a refused token asks for a sign-in, and ends.
    filter(() => !this.session?.refusal),
    filterDefined(),
    share(),
  );

  /** Whether a call, a meeting or something unsaved would end with the session. */
  isAtWork = () => false;

  readonly scopes = new Set<string>();
  /** Why the last sign-in or session came to nothing, for as long as the user should be told. */
  readonly failure = signal<FailureReason | undefined>(undefined);

  start(): void {
    this.accessToken$.subscribe();
    this.coreApi.notificationService.initialized$.subscribe(() => this.publishStatus());
  }

  registerT1Scopes(scopes: readonly string[]): void {
    for (const scope of scopes) this.scopes.add(scope);
  }

  /** For work that begins with `authorized$`: the sign-in is announced when it is over, or takes too long. */
  registerPreparation(isOver$: Observable<boolean>): void {
    this.preparations.register(isOver$);
  }

  getCachedT1AuthorizedHttpClient(): AuthorizedHttpClient {
    return this.client;
  }

  /** For a page that calls the service by itself. Renewed when it is about to end. */
  async getAccessToken(): Promise<string> {
    if (!this.session) throw new Error('Nobody is signed in.');
    return this.session.accessToken();
  }

  async login(provider: OpenIdClient, tokens: Tokens, claims: AuthenticationState['claims']): Promise<void> {
    const session = new Session(provider, tokens, (failure) => {
      // Until the sign-in is over, the work is not that of its user.
      if (!this.loggedIn.value || !this.isAtWork()) this.fail(failure);
    });
    this.session = session;
    this.authorized.next(true);
    await firstValueFrom(race(this.preparations.allTrue$, this.logout$, timer(preparationLimitMs)));
    // Cancelled meanwhile, or the service has refused the tokens.
    if (this.session !== session) return;

    this.state.next({ status: 'Authenticated', claims });
    this.loggedIn.next(true);
    this.logins.next();
    this.publishStatus();
  }

  /** Takes effect at once, whether or not the provider can be told. */
  logout(): void {
    if (this.session) this.leave('Not Authenticated');
  }

  fail({ reason, message }: SignInFailure): void {
    this.coreApi.logger.warn('[Authentication] Not signed in', { reason, errorMessage: message });
    this.failure.set(reason);
    this.leave('Authentication Failed');
  }

  private leave(status: AuthenticationStatus): void {
    const { session } = this;
    this.session = undefined;
    this.state.next({ status });
    if (session) {
      session.end().catch(({ message }: Error) => {
        this.coreApi.logger.warn('[Authentication] Failed to revoke the tokens', { errorMessage: message });
      });
      this.authorized.next(false);
      this.loggedIn.next(false);
      this.logouts.next();
    }
    this.publishStatus();
  }

  private publishStatus(): void {
    this.bus.notify(NotificationConstants.authenticationOnStateChange, this.state.value.status);
  }
}
