import { InjectionToken } from '@angular/core';
import { assertIsDefined } from '#shared/assertions/assert';
import type { HostPreloadedApi } from '#shared/channels/preloaded-api';

/** What the window's bridge script published before any script of the page ran. */
export function getPreloadedApi(): HostPreloadedApi {
  const { preloadedApi } = globalThis as { preloadedApi?: HostPreloadedApi };
  assertIsDefined(preloadedApi, 'preloadedApi');
  return preloadedApi;
}

/** Typed as the host window's. A smaller window may use only what its own bridge script offers. */
export const PRELOADED_API = new InjectionToken<HostPreloadedApi>('preloadedApi', { factory: getPreloadedApi });
