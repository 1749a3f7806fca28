/*
 * Sends requests to the service's endpoints with the user's authorization. `request` is `send`
 * without a body, and both only describe a request: it goes out upon subscription, once for each.
 * It then ends with an answer, an error, or, at sign-out, by completing without a value, which
 * callers must be ready for.
 */
import { Injectable, inject } from '@angular/core';
import { defer, filter, type Observable, takeUntil, timeout } from 'rxjs';
import { combineUrl } from '#shared/addresses/combine-url';
import {
  type AnswerOf,
  type BodyOf,
  type EndpointName,
  endpointPath,
  endpoints,
  type PathArgument,
} from '#shared/service-api/endpoints';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { injectConfiguration } from '../registry/plugin-context';

/**
 * Milliseconds without an answer until the request fails with a timeout error.
 */
const patience = 15_000;

/** The service's endpoints by name. A request ends at sign-out, so that no answer reaches the next user. */
@Injectable({ providedIn: 'root' })
export class ServiceClient {
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly apiUrl = injectConfiguration('core').core.apiUrl;

  request<Name extends EndpointName>(name: Name, ...values: PathArgument<Name>): Observable<AnswerOf<Name>> {
    return this.send(name, undefined as BodyOf<Name>, ...values);
  }

  send<Name extends EndpointName>(
    name: Name,
    body: BodyOf<Name>,
    ...values: PathArgument<Name>
  ): Observable<AnswerOf<Name>> {
    const url = combineUrl(this.apiUrl, endpointPath(name, ...values));
    // Deferred so that each subscription, a retry included, asks for the authorized client anew
    // instead of reusing an earlier one.
    return defer(() =>
      this.authentication.getCachedT1AuthorizedHttpClient().request<AnswerOf<Name>>(endpoints[name].method, url, body),
    ).pipe(timeout(patience), takeUntil(this.authentication.authorized$.pipe(filter((authorized) => !authorized))));
  }
}
