/*
 * Finds out to which contact center the signed-in user belongs. The feature flags decide whether
 * to ask at all; then the locator service is asked until it gives a usable answer. A timeout, a
 * failed request and an incomplete answer all take the same way: they are logged and tried again
 * after a pause.
 */
import { Injectable, inject } from '@angular/core';
import { catchError, map, type Observable, of, retry, switchMap, timeout, timer } from 'rxjs';
import type { AgentLocation } from '#shared/contact-center/locator';
import { growingPause } from '#shared/values/growing-pause';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import { CORE_API, injectConfiguration } from '../registry/plugin-context';

/**
 * Applies to each attempt by itself, since the timeout lies before the retry.
 */
const patienceMs = 15_000;
const longestPauseMs = 30_000;

function checked(answer: Partial<AgentLocation> | null): AgentLocation | undefined {
  // Null is a full answer, that the user is no agent, and so ends the asking.
  if (answer === null) return undefined;
  const { clientProxyUrl, clientProxyPort, podId, phoneNumber } = answer;
  // `podId` is compared with undefined only, so that 0 is accepted; the other three must not be
  // empty or zero.
  if (clientProxyUrl && clientProxyPort && podId !== undefined && phoneNumber) {
    return { clientProxyUrl, clientProxyPort, podId, phoneNumber };
  }
  // Thrown inside the stream's `map`, so it leads to another attempt and does not reach the
  // caller.
  throw new Error('The answer names no contact center.');
}

@Injectable({ providedIn: 'root' })
export class AgentLocator {
  private readonly coreApi = inject(CORE_API);
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly url = injectConfiguration('contactCenter').plugin.ccLocatorApiUrl;

  /** Where the signed-in user is an agent, if anywhere. Asks until it knows. */
  locate(onAsking: () => void): Observable<AgentLocation | undefined> {
    return this.coreApi.featureFlagsService.getFeatures().pipe(
      switchMap(({ cca }) => {
        // Without the feature the answer is undefined at once, and `onAsking` is not called.
        if (typeof cca !== 'object' || !cca.integratedContactCenter) return of(undefined);
        onAsking();
        return this.ask();
      }),
    );
  }

  /**
   * Never fails towards its subscriber. Unsubscribing, as `switchMap` does when the features come
   * anew, ends the request or the pause.
   */
  private ask(): Observable<AgentLocation | undefined> {
    return this.authentication
      .getCachedT1AuthorizedHttpClient()
      .get<Partial<AgentLocation> | null>(this.url)
      .pipe(
        timeout(patienceMs),
        map(checked),
        catchError((error) => {
          this.coreApi.logger.warn('[ContactCenter] Failed to ask the locator', { errorMessage: error?.message });
          // Thrown on after logging, because `retry` below starts again only on an error.
          throw error;
        }),
        retry({ delay: (_error, failures) => timer(growingPause(failures, longestPauseMs)) }),
      );
  }
}
