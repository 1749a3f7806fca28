import type { HttpEvent, HttpHandler, HttpRequest } from '@angular/common/http';
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { HeaderInterceptorBase } from './header-interceptor-base';

/** Keeps caches from answering a request for JSON. */
@Injectable()
export class NoCacheInterceptor extends HeaderInterceptorBase {
  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    return next.handle(this.setHeaders(request, { Pragma: 'no-cache' }));
  }

  /**
   * The base rule still applies, so listed hosts stay untouched. JSONP is dealt with in setHeaders
   * before this is asked.
   */
  protected override canUpdateHeaders(request: HttpRequest<unknown>): boolean {
    return request.responseType === 'json' && super.canUpdateHeaders(request);
  }
}
