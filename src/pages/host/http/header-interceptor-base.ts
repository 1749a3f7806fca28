/*
 * Gives subclasses one way to add headers, setHeaders, which asks canUpdateHeaders and leaves
 * requests to listed hosts as they are.
 */
import {
  type HttpEvent,
  type HttpHandler,
  HttpHeaders,
  type HttpInterceptor,
  type HttpRequest,
} from '@angular/common/http';
import { DOCUMENT, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { CorsDomainsSensitiveService } from './cors-domains-sensitive-service';

export abstract class HeaderInterceptorBase implements HttpInterceptor {
  private readonly corsSensitive = inject(CorsDomainsSensitiveService);
  private readonly document = inject(DOCUMENT);

  abstract intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>>;

  protected setHeaders(request: HttpRequest<unknown>, headers: Record<string, string>): HttpRequest<unknown> {
    // A JSONP request goes out with no headers at all, even those its caller had set.
    if (request.method.toUpperCase() === 'JSONP') return request.clone({ headers: new HttpHeaders() });
    return this.canUpdateHeaders(request) ? request.clone({ setHeaders: headers }) : request;
  }

  protected canUpdateHeaders(request: HttpRequest<unknown>): boolean {
    // Relative addresses resolve against the document's base. An address that cannot be parsed has
    // no host name, counts as unlisted and gets the headers.
    return !this.corsSensitive.includesDomain(URL.parse(request.url, this.document.baseURI)?.hostname);
  }
}
