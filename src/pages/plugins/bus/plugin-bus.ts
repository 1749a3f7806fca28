import { Injectable } from '@angular/core';
import { type Observable, observeOn, queueScheduler, Subject, share } from 'rxjs';
import type { AppNotification, BusType, PayloadArgument } from '#shared/channels/types';

/** The plugins' bus. It replays nothing. */
@Injectable({ providedIn: 'root' })
export class PluginBus {
  private readonly records = new Subject<AppNotification>();

  /** A record published by a listener waits for the one being delivered, so that all listeners see one order. */
  readonly notification$: Observable<AppNotification> = this.records.pipe(observeOn(queueScheduler), share());

  notify<Type extends BusType>(type: Type, ...[payload]: PayloadArgument<Type>): void {
    this.publish({ type, payload });
  }

  /** For a record that was made elsewhere. */
  publish(record: AppNotification): void {
    this.records.next(record);
  }
}
