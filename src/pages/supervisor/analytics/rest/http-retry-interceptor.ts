/*
 * Sits in the chain of HTTP handlers and subscribes again to a failed GET after a growing pause,
 * while other methods pass straight through. `retry` asks `waitFor` after each failure: a timer
 * means another attempt, a thrown error ends the request for the caller.
 */
import {
  HttpErrorResponse,
  type HttpEvent,
  type HttpHandler,
  type HttpInterceptor,
  type HttpRequest,
} from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, retry, timer } from 'rxjs';
import { RtdLogger } from '../rtd-logger';

const MAX_RETRIES = 3;
const BACKOFF_DELAY_MS = 2500;
const source = 'HttpRetryInterceptor';

/** Repeats failed reads. A write is never repeated. */
@Injectable()
export class HttpRetryInterceptor implements HttpInterceptor {
  private readonly logger = inject(RtdLogger);

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    if (request.method !== 'GET') return next.handle(request);
    return next.handle(request).pipe(retry({ delay: (error, number) => this.waitFor(number, error) }));
  }

  private waitFor(retryNumber: number, error: Error): Observable<unknown> {
    // Retries are counted from 1, so the fourth failure in a row is passed on.
    if (retryNumber > MAX_RETRIES || !(error instanceof HttpErrorResponse)) {
      this.logger.error(`Request failed after retries. ${error.message}`, source);
      throw error;
    }
    // Doubles each time: 2500, 5000, then 10000 ms.
    const wait = 2 ** (retryNumber - 1) * BACKOFF_DELAY_MS;
    this.logger.warn(
      `Retrying request (${retryNumber}/${MAX_RETRIES}) after ${wait}ms due to error: ${error.message}`,
      source,
    );
    return timer(wait);
  }
}
