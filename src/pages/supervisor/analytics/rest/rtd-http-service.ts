/*
 * Sends each request with the current session id as its bearer token. The four public methods
 * differ in verb and body and meet in `request`, which waits for a session id, sends, and
 * completes the stream when the service is destroyed.
 */
import { HttpClient } from '@angular/common/http';
import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Observable, switchMap, take } from 'rxjs';
import { RtdAuthenticationService } from '../host-gateway/rtd-authentication-service';

/** For one attempt. */
const timeout = 15_000;

/** Requests in the name of the contact-center session. They end with it. */
@Injectable()
export class RtdHttpService {
  private readonly http = inject(HttpClient);
  private readonly sessionId$ = inject(RtdAuthenticationService).sessionId$;
  private readonly destroyRef = inject(DestroyRef);

  get(url: string): Observable<unknown> {
    return this.request('GET', url);
  }

  post(url: string, body: object): Observable<unknown> {
    return this.request('POST', url, body);
  }

  put(url: string, body: object): Observable<unknown> {
    return this.request('PUT', url, body);
  }

  patch(url: string, body: object): Observable<unknown> {
    return this.request('PATCH', url, body);
  }

  private request(method: string, url: string, body?: object): Observable<unknown> {
    // `take(1)` fixes the session for this request; without it, a later session id would make
    // `switchMap` cancel the request and send it again.
    return this.sessionId$.pipe(
      take(1),
      switchMap((sessionId) => {
        // Thrown inside `switchMap`, this reaches the subscriber as an error, and nothing is sent.
        if (!sessionId) throw new Error('Authentication token is missing');
        return this.http.request(method, url, { body, timeout, headers: { Authorization: `Bearer ${sessionId}` } });
      }),
      takeUntilDestroyed(this.destroyRef),
    );
  }
}
