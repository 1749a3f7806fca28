/*
 * Turns a subclass's source of connection states into shared streams that report only changes. The
 * source runs while there is at least one subscriber, and a later subscriber gets the current
 * status at once.
 */
import { inject } from '@angular/core';
import { defer, distinctUntilChanged, filter, map, type Observable, shareReplay, tap } from 'rxjs';
import type { ConnectionState } from '#shared/channels/types';
import { LoggerService } from '#shared/logging/logger-service';

/** What the browser believes. It only knows whether some network adapter is up. */
export const pageStatus = (): ConnectionState => (navigator.onLine ? 'online' : 'offline');

export abstract class NetworkBaseService {
  private readonly baseLogger = inject(LoggerService);

  /**
   * defer() waits for a subscriber, because the subclass's own fields are not yet set when this
   * one is. It also reads the browser's flag afresh each time the source starts again.
   */
  readonly networkStatus$ = defer(() => this.networkChangesListener$(pageStatus())).pipe(
    distinctUntilChanged(),
    tap((status) => this.baseLogger.info(`Application went ${status}`)),
    shareReplay({ bufferSize: 1, refCount: true }),
  );
  readonly isOnline$ = this.networkStatus$.pipe(map((status) => status === 'online'));
  readonly online$ = this.whenStatusBecomes('online');
  readonly offline$ = this.whenStatusBecomes('offline');

  constructor() {
    this.baseLogger.debug('[NetworkBaseService] instantiated', { isOnline: navigator.onLine });
  }

  /**
   * Has to emit the initial state itself if subscribers are to get a value at once; the base class
   * does not add it.
   */
  protected abstract networkChangesListener$(initial: ConnectionState): Observable<ConnectionState>;

  private whenStatusBecomes(wanted: ConnectionState): Observable<void> {
    return this.networkStatus$.pipe(
      filter((status) => status === wanted),
      map(() => undefined),
    );
  }
}
