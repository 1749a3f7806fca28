/*
 * Leaves its template empty and sets only a class, a height and a spoken name for the image.
 */
import { booleanAttribute, ChangeDetectionStrategy, Component, input } from '@angular/core';

@Component({
  selector: 'strell-logo',
  template: '',
  host: {
    class: 'logo',
    role: 'img',
    'aria-label': 'Orvane Kessa',
    '[class.m-mark]': 'markOnly()',
    '[style.height.px]': 'size()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StrellLogo {
  /** The height in pixels. */
  readonly size = input(24);
  /**
   * The bare attribute counts as true.
   */
  readonly markOnly = input(false, { transform: booleanAttribute });
}
