/*
 * Keeps the current toasts in a map and publishes a new array after each change, so that
 * subscribers never hold the map itself. Toasts come from direct calls or from the bus, and
 * signing out clears them. Additions and edits both end in addAlways, which leaves the order to
 * the map.
 */
import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { ofBusType } from '#shared/channels/of-bus-type';
import { CoreGateway } from '../gateways/core-gateway';
import { type ToastAction, textOfToast } from '../toasts/toast-converters';
import type { ToastNotification } from './toast-notification';

@Injectable({ providedIn: 'root' })
export class ToastNotificationService {
  private readonly core = inject(CoreGateway);
  private readonly toasts = new Map<string, ToastNotification>();
  private readonly list = new BehaviorSubject<ToastNotification[]>([]);

  /** Oldest first. */
  readonly toasts$ = this.list.asObservable();

  initialize(): void {
    this.core.notification$.pipe(ofBusType('toast')).subscribe(({ payload }) => {
      if (payload) this.add(payload as ToastNotification);
    });
    this.core.notAuthenticated$.subscribe(() => this.reset());
  }

  /** Replaces the toasts that say the same. */
  add(toast: ToastNotification): string {
    // Walks the array published before the loop. Each removal publishes another one and leaves
    // this one untouched, so no toast is skipped.
    for (const other of this.list.value) {
      if (textOfToast(other) === textOfToast(toast)) this.remove(other.id);
    }
    return this.addAlways(toast);
  }

  addAlways(toast: ToastNotification): string {
    // A Map keeps the position of a key that is set again, so an edited toast stays where it was
    // and a new id goes to the end.
    this.toasts.set(toast.id, toast);
    this.publish();
    return toast.id;
  }

  addOrEdit(toast: ToastNotification): string {
    if (!this.contains(toast.id)) return this.add(toast);
    // For a known id only the content and the action are taken over; type, ttl and closeAction
    // stay those of the first toast.
    this.edit(toast.id, toast.content, toast.action);
    return toast.id;
  }

  edit(id: string, content: ToastNotification['content'], action?: ToastAction): void {
    const toast = this.toasts.get(id);
    if (toast) this.addAlways({ ...toast, content, action: action ?? toast.action });
  }

  remove(id: string): void {
    const toast = this.toasts.get(id);
    if (!toast) return;
    // Deferred by a timer, so that the action finds the toast gone and the new list published.
    if (toast.closeAction) setTimeout(() => toast.closeAction?.());
    this.toasts.delete(id);
    this.publish();
  }

  /** Runs no close actions. */
  reset(): void {
    this.toasts.clear();
    this.publish();
  }

  contains(id: string): boolean {
    return this.toasts.has(id);
  }

  private publish(): void {
    this.list.next([...this.toasts.values()]);
  }
}
