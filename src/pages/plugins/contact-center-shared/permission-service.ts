/*
 * Answers whether the supervisor may do something, from the grants that the hub streams. The
 * subscribers share one stream, which ends with the last of them.
 */
import { Injectable, inject } from '@angular/core';
import { distinctUntilChanged, map, type Observable, shareReplay } from 'rxjs';
import type { SupervisorPermission } from '#shared/contact-center/queue-monitoring';
import { QueuesHub } from './hub/queues-hub';

@Injectable({ providedIn: 'root' })
export class PermissionService {
  /** What the service grants this supervisor. */
  readonly grants$ = inject(QueuesHub)
    .follow('Supervisor')
    .pipe(shareReplay({ bufferSize: 1, refCount: true }));

  /**
   * Emits nothing until the first grants arrive, then again only when the answer for this
   * permission changes.
   */
  hasPermission(permission: SupervisorPermission): Observable<boolean> {
    return this.grants$.pipe(
      map(({ permissions }) => permissions.includes(permission)),
      distinctUntilChanged(),
    );
  }
}
