import { Injectable, inject } from '@angular/core';
import { catchError, defer, finalize, type Observable, of, ReplaySubject, share, take, tap } from 'rxjs';
import { LoggerService } from '#shared/logging/logger-service';
import { CoreGateway } from '../gateways/core-gateway';

/** Dropping an entry also cuts off its running request: what that brings later is written to nothing. */
interface Entry {
  value?: unknown;
  expiresAt?: number;
  inFlight$?: Observable<unknown>;
}

/** Answers from memory, else from the service, else with what the user's settings kept of the last answer. */
@Injectable({ providedIn: 'root' })
export class RequestCacheService {
  private readonly core = inject(CoreGateway);
  private readonly logger = inject(LoggerService);
  private readonly entries = new Map<string, Entry>();
  private readonly autoClearedKeys = new Set<string>();

  initialize(): void {
    this.core.notAuthenticated$.subscribe(() => this.entries.clear());
  }

  getOrCreateCachedRequest<Value>(
    factory: () => Observable<Value>,
    cacheKey: string,
    settingsKey: string,
    fallback: Value,
    ttlMs?: number,
  ): Observable<Value> {
    if (!this.autoClearedKeys.has(settingsKey)) {
      this.autoClearedKeys.add(settingsKey);
      this.core.addAutoClearedSettingsKey(settingsKey);
    }

    const known = this.entries.get(cacheKey);
    if (known?.inFlight$) return known.inFlight$ as Observable<Value>;
    if (known?.value && (known.expiresAt ?? Infinity) > Date.now()) return of(known.value as Value);

    const entry = known ?? {};
    const request$: Observable<Value> = defer(factory).pipe(
      catchError((error) => {
        this.logger.error(`Error occured during request with caching key ${cacheKey}`, error);
        return this.core.getSettingsItemOrDefaultWhenReady(settingsKey, fallback);
      }),
      tap((value) => {
        if (this.entries.get(cacheKey) !== entry) return;
        entry.value = value;
        entry.expiresAt = ttlMs === undefined ? undefined : Date.now() + ttlMs;
        this.core.setSettingsItem(settingsKey, value);
      }),
      share({ connector: () => new ReplaySubject(1) }),
      finalize(() => {
        if (entry.inFlight$ === request$) entry.inFlight$ = undefined;
      }),
    );
    entry.value = undefined;
    entry.inFlight$ = request$;
    // Signed out, the request fails: what stands in for its answer must not serve the whole coming session.
    this.core.loggedIn$.pipe(take(1)).subscribe((loggedIn) => {
      if (loggedIn) this.entries.set(cacheKey, entry);
    });
    return request$;
  }

  clear(key: string): void {
    this.entries.delete(key);
    this.core.removeSettingsItem(key);
  }
}
