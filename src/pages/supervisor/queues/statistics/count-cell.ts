/*
 * Draws a count twice in one table cell: as a figure that assistive technology skips, and as a
 * translated sentence for it to read instead. The kind of count picks a pair of texts, and whether
 * the count is zero picks one of the two. The same sentence serves as the cell's aria-label and as
 * its hidden text.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslocoService } from '@jsverse/transloco';

/** The text for a count, and the one for none. */
const labels = {
  waiting: ['WAITING', 'NO_CUSTOMERS_WAITING'],
  exceeding: ['EXCEEDING', 'NO_CUSTOMERS_EXCEEDING'],
  callbacks: ['CALLBACKS', 'NO_CURRENT_CALLBACKS'],
  agents: ['AGENTS_LOGGED', 'NO_AGENTS'],
  available: ['AGENTS_AVAILABLE', 'NO_AVAILABLE_AGENTS'],
};

/** A number for the eye, and a sentence for a screen reader. */
@Component({
  selector: 'td[appCountCell]',
  template: `
    <span class="count" aria-hidden="true" [attr.autotest-selector]="valueSelector()">{{ count() || none() }}</span>
    <span class="strell-sr-only">{{ label() }}</span>
    <ng-content />
  `,
  host: { '[attr.aria-label]': 'label()', '[class.none]': '!count()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CountCellComponent {
  private readonly transloco = inject(TranslocoService);

  readonly appCountCell = input.required<keyof typeof labels>();
  readonly count = input.required<number>();
  /**
   * Shown in place of 0, because the template falls back on it for a falsy count.
   */
  readonly none = input('-');
  readonly valueSelector = input<string>();

  /**
   * For 'waiting', a count of 3 gives the key ending in ACCESSIBILITY_WAITING, and 0 the one
   * ending in ACCESSIBILITY_NO_CUSTOMERS_WAITING.
   */
  protected readonly label = computed(() => {
    const count = this.count();
    const name = labels[this.appCountCell()][count ? 0 : 1];
    return this.transloco.translate(`CONTACTCENTER_NEW.MONITORING.ACCESSIBILITY_${name}`, { count });
  });
}
