import { Injectable } from '@angular/core';
import { type Observable, observeOn, queueScheduler, Subject, share } from 'rxjs';
import type { AppNotification, PayloadArgument } from '#shared/channels/types';

/** The plugins' bus. It replays nothing. */
@Injectable({ providedIn: 'root' })
export class NotificationsApi {
  private readonly records = new Subject<AppNotification>();

  /** A record published by a listener waits for the one being delivered, so that all listeners see one order. */
  readonly notification$: Observable<AppNotification> = this.records.pipe(observeOn(queueScheduler), share());

  notify<Type extends string>(type: Type, ...[payload]: PayloadArgument<Type>): void {
    this.records.next({ type, payload });
  }
}
