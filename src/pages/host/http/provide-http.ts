/*
 * Bundles the HTTP client with its request factory and two interceptors as environment providers.
 */
import { XhrFactory } from '@angular/common';
import { HTTP_INTERCEPTORS, provideHttpClient, withInterceptorsFromDi } from '@angular/common/http';
import { type EnvironmentProviders, makeEnvironmentProviders } from '@angular/core';
import { AppXhrFactory } from './app-xhr-factory';
import { NoCacheInterceptor } from './no-cache-interceptor';
import { TraceIdInterceptor } from './trace-id-interceptor';

/** The one HTTP client that the host and the plugins share. */
export function provideHttp(): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideHttpClient(withInterceptorsFromDi()),
    { provide: XhrFactory, useClass: AppXhrFactory },
    { provide: HTTP_INTERCEPTORS, useClass: NoCacheInterceptor, multi: true },
    { provide: HTTP_INTERCEPTORS, useClass: TraceIdInterceptor, multi: true },
  ]);
}
