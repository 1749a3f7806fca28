import { BreakpointObserver } from '@angular/cdk/layout';
import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoService } from '@jsverse/transloco';
import { combineLatest, map, Subject } from 'rxjs';
import { StrellToast, type StrellToastItem } from '../../kit/toast';
import type { ToastNotification } from '../notifications/toast-notification';
import { ToastNotificationService } from '../notifications/toast-notification-service';
import { toToastContent, toToastOptions } from './toast-converters';

/** In a narrower window, the pages have their buttons where the toasts would lie. */
const narrowWindow = '(width < 1600px)';

/** The stack of toasts at the top of its container, the newest uppermost. */
@Component({
  selector: 'app-toasts',
  imports: [StrellToast],
  template: `
    @for (toast of toasts(); track toast.id) {
      <strell-toast [item]="toast.item" [isCovered]="isPile() && !$first" />
    }
  `,
  styleUrl: './toasts.css',
  host: { '[class.m-pile]': 'isPile()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToastsComponent {
  private readonly service = inject(ToastNotificationService);

  protected readonly toasts = toSignal(
    combineLatest([this.service.toasts$, inject(TranslocoService).langChanges$]).pipe(
      map(([toasts]) => toasts.map((toast) => ({ id: toast.id, item: this.toItem(toast) })).reverse()),
    ),
    { requireSync: true },
  );

  /** Above the page, where there is room for one toast: the older ones wait behind the newest. */
  protected readonly isPile = toSignal(
    inject(BreakpointObserver)
      .observe(narrowWindow)
      .pipe(map(({ matches }) => matches)),
    { initialValue: false },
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
