/*
 * Draws a ring with a quarter arc and exposes it as a progressbar, named by `label` or else by the
 * kit's loading text.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { STRELL_TEXT } from './texts';

@Component({
  selector: 'strell-spinner',
  template: `
    <svg viewBox="0 0 24 24" [attr.width]="size()" [attr.height]="size()" [attr.stroke-width]="size() > 24 ? 2 : 3">
      <circle cx="12" cy="12" r="10" opacity="0.2" />
      <path d="M12 2a10 10 0 0 1 10 10" />
    </svg>
  `,
  styleUrl: './spinner.css',
  host: { role: 'progressbar', '[attr.aria-label]': 'label() ?? text("LOADING")' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StrellSpinner {
  /**
   * Pixels, over a 24-unit drawing: 16 gives a line of 16 / 24 * 3 = 2 pixels, 48 one of 4.
   */
  readonly size = input(24);
  /** What is going on, where "Loading…" says too little. */
  readonly label = input<string>();
  protected readonly text = inject(STRELL_TEXT);
}
