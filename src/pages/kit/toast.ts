import { ChangeDetectionStrategy, Component, computed, effect, inject, input, signal } from '@angular/core';
import type { Subject } from 'rxjs';
import { StrellIcon } from './icon';
import { STRELL_TEXT } from './texts';

const icons = { default: 'info', accented: 'success', warning: 'warning', dangerous: 'error' } as const;
const defaultTimeout = 5000;

export interface StrellToastContent {
  text: string;
  /** Choosing it also closes the toast. */
  action?: { label: string; run: () => void };
}

export interface StrellToastOptions {
  kind: keyof typeof icons;
  /** In milliseconds; 0 is never. Without it, a failure or an offer of an action waits for the user. */
  timeout?: number;
}

export interface StrellToastItem {
  /** Yields once and completes when the toast closes. Its owner then takes the toast away. */
  closeTrigger: Subject<void>;
  content: StrellToastContent;
  options: StrellToastOptions;
}

@Component({
  selector: 'strell-toast',
  imports: [StrellIcon],
  templateUrl: './toast.html',
  styleUrl: './toast.css',
  host: {
    '[attr.data-kind]': 'item().options.kind',
    '(pointerenter)': 'hovered.set(true)',
    '(pointerleave)': 'hovered.set(false)',
    '(focusin)': 'focused.set(true)',
    '(focusout)': 'focused.set(false)',
    '(keydown.escape)': 'close()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StrellToast {
  readonly item = input.required<StrellToastItem>();
  /** Its time stands still while another toast lies over it. */
  readonly isCovered = input(false);

  protected readonly text = inject(STRELL_TEXT);
  protected readonly hovered = signal(false);
  protected readonly focused = signal(false);
  protected readonly icon = computed(() => icons[this.item().options.kind]);
  protected readonly message = computed(() => this.item().content.text);

  private readonly timeout = computed(() => {
    const { content, options } = this.item();
    return options.timeout ?? (content.action || options.kind === 'dangerous' ? 0 : defaultTimeout);
  });

  constructor() {
    effect((onCleanup) => {
      // A new message gets the full time; an equal item made anew does not.
      this.message();
      if (this.timeout() <= 0 || this.isCovered() || this.hovered() || this.focused()) return;
      const timer = setTimeout(() => this.close(), this.timeout());
      onCleanup(() => clearTimeout(timer));
    });
  }

  protected close(): void {
    const { closeTrigger } = this.item();
    closeTrigger.next();
    closeTrigger.complete();
  }
}
