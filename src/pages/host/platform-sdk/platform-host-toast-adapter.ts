/*
 * Shows the toasts of embedded clients through the page's own notification service, and reports
 * the closed ones by the client's toast id.
 */
import { Subject } from 'rxjs';
import type { ClientToast } from '../../plugins/sdk-host/client-services';
import type { ToastNotification } from '../notifications/toast-notification';
import type { ToastNotificationService } from '../notifications/toast-notification-service';

/**
 * Undefined is allowed as a key so that a toast without a type can be looked up; it has no entry
 * and stays undefined.
 */
const types = new Map<string | undefined, ToastNotification['type']>([
  ['default', 'default'],
  ['success', 'blue'],
  ['warning', 'orange'],
  ['error', 'red'],
]);

export class PlatformHostToastAdapter {
  private readonly closed = new Subject<string>();

  /** Those that the user has closed, and those that were hidden or replaced. */
  readonly closedToasts$ = this.closed.asObservable();

  constructor(private readonly toasts: ToastNotificationService) {}

  async show(toast: ClientToast): Promise<string> {
    // The spread comes first, so that the mapped type replaces the client's own.
    return this.toasts.add({ ...toast, type: types.get(toast.type), closeAction: () => this.closed.next(toast.id) });
  }

  async hide(id: string): Promise<void> {
    this.toasts.remove(id);
  }
}
