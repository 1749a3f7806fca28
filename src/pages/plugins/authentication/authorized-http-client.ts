import { type HttpClient, HttpErrorResponse } from '@angular/common/http';
import { catchError, defer, map, type Observable, switchMap, tap } from 'rxjs';
import type { BuiltInConfiguration } from '#shared/configuration/entries';
import type { Session } from './session';
import { SignInFailure } from './sign-in-failure';

export interface TokenRecord {
  accessToken: string;
}

type Method = 'GET' | 'PUT' | 'POST';
type Settings = Pick<BuiltInConfiguration<'authentication'>['plugin'], 'authenticationErrors' | 'maxReloginAttempts'>;

/** Requests to the service in the name of the signed-in user. While nobody is signed in, they fail. */
export class AuthorizedHttpClient {
  readonly authorizator = {
    /**
     * One record with a token that is still valid.
     * @param refused A token that the service has refused, to get another.
     */
    tryGetToken: (refused?: string): Observable<TokenRecord> =>
      defer(() => this.session.accessToken(refused)).pipe(map((accessToken) => ({ accessToken }))),
  };

  constructor(
    private readonly http: HttpClient,
    private readonly settings: Settings,
    private readonly currentSession: () => Session | undefined,
  ) {}

  get(url: string, options: { responseType: 'blob' }): Observable<Blob>;
  get<Answer = unknown>(url: string): Observable<Answer>;
  get(url: string, options?: { responseType: 'blob' }): Observable<unknown> {
    return this.send('GET', url, { ...options });
  }

  request<Answer = unknown>(method: Method, url: string, body?: unknown): Observable<Answer> {
    return this.send(method, url, { body });
  }

  private get session(): Session {
    const session = this.currentSession();
    if (!session) throw new Error('Nobody is signed in.');
    return session;
  }

  private send<Answer>(method: Method, url: string, options: { body?: unknown; responseType?: 'blob' }) {
    const { authenticationErrors, maxReloginAttempts } = this.settings;
    // A request stays with the session in which it began: it is never repeated in the next user's name.
    const attempt = (session: Session, renewalsLeft: number, refused?: string): Observable<Answer> =>
      defer(() => session.accessToken(refused)).pipe(
        switchMap((token) =>
          this.http.request(method, url, { ...options, headers: { Authorization: `Bearer ${token}` } }).pipe(
            tap(() => session.accept()),
            catchError((error) => {
              if (!(error instanceof HttpErrorResponse && authenticationErrors.includes(error.status))) throw error;
              if (renewalsLeft > 0) return attempt(session, renewalsLeft - 1, token);
              const refusal = new SignInFailure('expired', 'The service refuses even fresh tokens.');
              session.expire(refusal);
              throw refusal;
            }),
          ),
        ),
      );
    return defer(() => attempt(this.session, this.session.refusal ? 0 : maxReloginAttempts));
  }
}
