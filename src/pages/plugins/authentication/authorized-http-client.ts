import type { Observable } from 'rxjs';

export interface TokenRecord {
  accessToken: string;
}

/** Requests to the service in the name of the signed-in user. While nobody is signed in, they fail. */
export interface AuthorizedHttpClient {
  get(url: string, options: { responseType: 'blob' }): Observable<Blob>;
  get<Answer = unknown>(url: string): Observable<Answer>;
  request<Answer = unknown>(method: 'GET' | 'PUT' | 'POST', url: string, body?: unknown): Observable<Answer>;
  authorizator: {
    /** One record with a token that is still valid. */
    tryGetToken(): Observable<TokenRecord>;
  };
}
