/*
 * Gives a caller the part of the connection's event stream that has the types it names, with
 * matching TypeScript types.
 */
import { Injectable, inject } from '@angular/core';
import { filter, type Observable } from 'rxjs';
import type { ServiceEvent } from '#shared/service-api/events';
import { XmppConnectionApi } from '../xmpp-connection/xmpp-connection-api';

/**
 * Works through a union type by type: a known type gives its full event, an unknown name just an
 * object with that type.
 */
export type HubNotification<Type extends string = string> = Type extends ServiceEvent['type']
  ? Extract<ServiceEvent, { type: Type }>
  : { type: Type };

export interface Notifier<Type extends string = string> {
  notifications$: Observable<HubNotification<Type>>;
}

/** What the service pushes to the signed-in user, by type. */
@Injectable({ providedIn: 'root' })
export class NotificationsHubApi {
  private readonly connection = inject(XmppConnectionApi);

  getNotifier<Type extends string>(types: readonly Type[]): Notifier<Type> {
    // An empty list of types gives a stream that never emits.
    const wanted = new Set<string>(types);
    const notifications$ = this.connection.events$.pipe(filter(({ type }) => wanted.has(type)));
    // The cast is needed because a boolean filter doesn't narrow the event's type.
    return { notifications$ } as Notifier<Type>;
  }
}
