import { Injectable } from '@angular/core';
import { BehaviorSubject, distinctUntilChanged, map, NEVER, type Observable, throwError } from 'rxjs';
import type { AuthorizedHttpClient } from './authorized-http-client';

export type AuthenticationStatus = 'Not Authenticated' | 'Authenticating' | 'Authenticated' | 'Authentication Failed';

export interface AuthenticationState {
  status: AuthenticationStatus;
  /** Of the signed-in user. */
  claims?: { sub: string; [name: string]: unknown };
}

const refuse = () => throwError(() => new Error('Nobody is signed in'));

@Injectable({ providedIn: 'root' })
export class AuthenticationPluginApi {
  private readonly state = new BehaviorSubject<AuthenticationState>({ status: 'Not Authenticated' });
  private readonly scopes = new Set<string>();
  private readonly client: AuthorizedHttpClient = {
    get: refuse,
    request: refuse,
    authorizator: { tryGetToken: refuse },
  };

  readonly state$ = this.state.asObservable();
  readonly loggedIn$ = this.state.pipe(
    map(({ status }) => status === 'Authenticated'),
    distinctUntilChanged(),
  );
  readonly login$: Observable<void> = NEVER;
  readonly logout$: Observable<void> = NEVER;

  registerT1Scopes(scopes: readonly string[]): void {
    for (const scope of scopes) this.scopes.add(scope);
  }

  getCachedT1AuthorizedHttpClient(): AuthorizedHttpClient {
    return this.client;
  }

  logout(): void {
    this.state.next({ status: 'Not Authenticated' });
  }
}
