/*
 * Offers options as native radio inputs with a common name, which leaves arrow keys and single
 * choice to the browser. The choice stays with the owner: a change is emitted, and `value` has to
 * come back through the input.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, contentChild, input, output, TemplateRef } from '@angular/core';

/**
 * Numbers the groups, since radios of two instances with one name would uncheck each other.
 */
let nextGroup = 0;

/** One of a few options, side by side. Its `ng-template` shows an option. */
@Component({
  selector: 'strell-segmented',
  imports: [NgTemplateOutlet],
  template: `
    @for (option of options(); track $index) {
      <label>
        <input
          type="radio"
          class="strell-sr-only"
          [name]="group"
          [checked]="option === value()"
          (change)="valueChange.emit(option)"
        />
        <ng-container *ngTemplateOutlet="template(); context: { $implicit: option }" />
      </label>
    }
  `,
  styleUrl: './segmented.css',
  host: { role: 'radiogroup' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StrellSegmented<Option> {
  readonly options = input.required<readonly Option[]>();
  /**
   * Compared by identity: an equal copy of an option object checks nothing.
   */
  readonly value = input<Option>();
  readonly valueChange = output<Option>();

  protected readonly template = contentChild.required(TemplateRef);
  protected readonly group = `strell-segmented-${nextGroup++}`;
}
