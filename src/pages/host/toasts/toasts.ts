import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map, Subject } from 'rxjs';
import { StrellToast, type StrellToastItem } from '../../kit/toast';
import { toToastContent, toToastOptions } from '../../plugins/helpers/toast-converters';
import type { ToastNotification } from '../notifications/toast-notification';
import { ToastNotificationService } from '../notifications/toast-notification-service';

/** The stack of toasts at the top of its container, the newest uppermost. */
@Component({
  selector: 'app-toasts',
  imports: [StrellToast],
  template: `
    @for (toast of toasts(); track toast.id) {
      <strell-toast [item]="toast.item" />
    }
  `,
  styleUrl: './toasts.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToastsComponent {
  private readonly service = inject(ToastNotificationService);

  protected readonly toasts = toSignal(
    this.service.toasts$.pipe(
      map((toasts) => toasts.map((toast) => ({ id: toast.id, item: this.toItem(toast) })).reverse()),
    ),
    { requireSync: true },
  );

  constructor() {
    inject(DestroyRef).onDestroy(() => this.service.reset());
  }

  private toItem(toast: ToastNotification): StrellToastItem {
    const closeTrigger = new Subject<void>();
    closeTrigger.subscribe({ complete: () => this.service.remove(toast.id) });
    return { closeTrigger, content: toToastContent(toast), options: toToastOptions(toast) };
  }
}
