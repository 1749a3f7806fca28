/*
 * Draws grey placeholders while data loads: plain rows for a list, and a large block above such
 * rows for the queues screen. The rows carry the progress role and the spoken label, so the queues
 * placeholder needs none of its own.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { STRELL_TEXT } from '#pages/kit/texts';

@Component({
  selector: 'cca-rows-skeleton, app-monitoring-waiting-interactions-skeleton',
  template: `
    @for (row of rows(); track row) {
      <div class="strell-skeleton-animation" [class]="'strell-skeleton-animation-row-' + row"></div>
    }
  `,
  styles: `
    :host { display: grid; gap: var(--space-3); padding: var(--space-3); }
    div { height: 28px; border-radius: var(--radius-medium); }
  `,
  host: { role: 'progressbar', '[attr.aria-label]': 'text("LOADING")' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RowsSkeletonComponent {
  /**
   * The host takes its height from this number of rows.
   */
  readonly rowsCount = input(6);

  protected readonly text = inject(STRELL_TEXT);
  /**
   * Gives the numbers from 0, so 6 rows are 0 to 5. Each one serves as the track key and as the
   * ending of the row's class.
   */
  protected readonly rows = computed(() => Array.from({ length: this.rowsCount() }, (_, row) => row));
}

@Component({
  selector: 'app-monitoring-queues-skeleton',
  imports: [RowsSkeletonComponent],
  template: '<div class="strell-skeleton-animation"></div><cca-rows-skeleton />',
  styles: `
    :host { display: grid; gap: var(--space-5); }
    div { height: 112px; border-radius: var(--radius-large); }
    cca-rows-skeleton { padding-inline: 0; }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QueuesSkeletonComponent {}
