/*
 * Admits a queue's page if the queue has a link, and otherwise redirects to the statistics beside
 * it. The check waits for the store's state, so it also works before the queues are loaded.
 */
import { Injectable, inject } from '@angular/core';
import {
  type ActivatedRouteSnapshot,
  type CanActivate,
  type Params,
  Router,
  type RouterStateSnapshot,
  type UrlTree,
} from '@angular/router';
import { catchError, map, type Observable, of, switchMap, timeout } from 'rxjs';
import { QueuesStoreService } from '#pages/plugins/contact-center-shared/queues/queues-store-service';
import { assertIsDefined } from '#shared/assertions/assert';
import { QueueService } from './queue-service';

export function queueIdResolver({ queueId }: Params): number {
  // '7' becomes 7 and 'x' becomes NaN; it is a missing parameter that fails here.
  assertIsDefined(queueId, "[queueIdResolver] QueueId couldn't be taken from route");
  return Number(queueId);
}

/** Coming from another area, the queues have to be loaded first. */
const patience = 2000;

@Injectable()
export class QueueRouteGuard implements CanActivate {
  private readonly router = inject(Router);
  private readonly store = inject(QueuesStoreService);
  private readonly queueService = inject(QueueService);

  canActivate({ params }: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): Observable<true | UrlTree> {
    // Replaces the last segment: '/queues/7?a=1' becomes '/queues/statistics', whatever path the
    // module is mounted under.
    const statistics = this.router.parseUrl(url.replace(/[?#].*/, '').replace(/[^/]+\/*$/, 'statistics'));
    // A newer state restarts the lookup. The limit applies to the first answer; a late one, or an
    // error during the lookup, leads to the statistics.
    return this.store.state$.pipe(
      switchMap(() => this.queueService.getQueueLink(this.store.getQueueById(queueIdResolver(params)))),
      timeout({ first: patience }),
      map((link) => (link ? true : statistics)),
      catchError(() => of(statistics)),
    );
  }
}
