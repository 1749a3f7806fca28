/*
 * Shows a number as plain text, in a host element with a class for styling.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';

@Component({
  selector: 'strell-counter',
  template: '{{ value() }}',
  host: { class: 'strell-counter' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StrellCounter {
  readonly value = input.required<number>();
}
