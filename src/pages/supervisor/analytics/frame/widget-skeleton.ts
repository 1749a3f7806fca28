/*
 * Shows an animated placeholder as high as its tile; the row number does no more than pick a CSS
 * class, and is 0 if none is given.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';

@Component({
  selector: 'app-widget-skeleton',
  template: `
    <div
      class="strell-skeleton-animation"
      autotest-selector="widget-skeleton"
      [class]="'strell-skeleton-animation-row-' + rowNumber()"
    ></div>
  `,
  styles: ':host, div { display: block; height: 100%; border-radius: var(--radius-large); }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WidgetSkeletonComponent {
  readonly rowNumber = input(0);
}
