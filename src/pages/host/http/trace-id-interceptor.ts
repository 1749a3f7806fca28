/*
 * Tags each intercepted request with a new id and logs its course under that id. The events and
 * failures that come back through next.handle are observed in a tap, so the caller receives them
 * unchanged. describeEvent and describeFailure turn them into log data, and the detailedLogging
 * signal decides whether anything short of a status of 400 or more is written.
 */
import {
  HttpErrorResponse,
  type HttpEvent,
  HttpEventType,
  type HttpHandler,
  type HttpRequest,
} from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { defer, map, type Observable, tap } from 'rxjs';
import { LoggerService } from '#shared/logging/logger-service';
import { filterDefined } from '#shared/streams/filter-defined';
import { newGuid } from '#shared/values/new-guid';
import { CoreGateway } from '../gateways/core-gateway';
import { HeaderInterceptorBase } from './header-interceptor-base';

/**
 * Counts characters of the JSON text, not bytes: {a: 1} gives 7, and the string 'ab' gives 4 with
 * its quotes. Empty or missing bodies give 0.
 */
function bodyLength(body: unknown): number {
  return body ? JSON.stringify(body).length : 0;
}

/**
 * Returns a list to be spread into the log call, so an event type without a case adds no argument.
 */
function describeEvent({ method, urlWithParams, body }: HttpRequest<unknown>, event: HttpEvent<unknown>): object[] {
  switch (event.type) {
    case HttpEventType.Sent:
      return [{ method, urlWithParams, bodyLength: bodyLength(body) }];
    case HttpEventType.UploadProgress:
    case HttpEventType.DownloadProgress:
      return [{ loaded: event.loaded, total: event.total }];
    case HttpEventType.ResponseHeader:
      return [{ status: event.status, statusText: event.statusText }];
    case HttpEventType.Response:
      return [{ status: event.status, statusText: event.statusText, bodyLength: bodyLength(event.body) }];
    default:
      return [];
  }
}

function describeFailure({ method, urlWithParams }: HttpRequest<unknown>, failure: HttpErrorResponse) {
  // A network failure arrives wrapped in an ErrorEvent, from which the inner error is taken, such
  // as the XhrTimeoutError of AppXhrFactory. Otherwise the cause is the response body, whose
  // message, if it has one, replaces the status text.
  const cause = failure.error instanceof ErrorEvent ? failure.error.error : failure.error;
  return {
    method,
    urlWithParams,
    status: failure.status,
    statusText: cause?.message || failure.statusText,
    name: cause?.name || failure.name,
    eventError: cause,
    correlationId: failure.headers.get('X-Correlation-Id'),
  };
}

/** Gives each request an id by which it is found in the service's logs and in ours. */
@Injectable()
export class TraceIdInterceptor extends HeaderInterceptorBase {
  private readonly logger = inject(LoggerService);
  private readonly core = inject(CoreGateway);
  /**
   * Reads false until the first settings arrive, so requests sent before then leave no debug
   * entries.
   */
  private readonly detailedLogging = toSignal(
    defer(() => this.core.applicationSettings$).pipe(
      filterDefined(),
      map((settings) => settings.detailedLogging),
    ),
    { initialValue: false },
  );

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const traceId = newGuid();
    const start = Date.now();
    // The elapsed time is worked out at each call, so one request's entries show growing
    // durations.
    const message = (kind: string) => `HTTP request ${traceId}: ${kind} after ${Date.now() - start} ms`;

    return next.handle(this.setHeaders(request, { 'x-client-trace-id': traceId })).pipe(
      tap({
        next: (event) => {
          if (!this.detailedLogging()) return;
          this.logger.debug(message(HttpEventType[event.type]), ...describeEvent(request, event));
        },
        error: (failure) => {
          if (!(failure instanceof HttpErrorResponse)) return;
          const data = describeFailure(request, failure);
          // A 404 is logged as an error whatever the settings; a 304, or the 0 of a broken
          // connection, appears only as a debug entry while detailed logging is on.
          if (failure.status >= 400) this.logger.error(message('Error'), data, data.eventError);
          else if (this.detailedLogging()) this.logger.debug(message('Response'), data);
        },
      }),
    );
  }
}
