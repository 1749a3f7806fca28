/*
 * Shows a number as localized text in a tile, on top of the sizing and language of TextWidget.
 * Nothing is drawn until the tile is measured and a number has come.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { roundToHundredths } from './formats';
import { TextWidget } from './text-widget';

@Component({
  selector: 'app-numeric',
  template: `
    @if (isMeasured() && text()) {
      <div role="status" aria-live="polite" [attr.aria-label]="'Current value is ' + widget().value">{{ text() }}</div>
    }
  `,
  styleUrl: './text-widget.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NumericWidgetComponent extends TextWidget {
  /**
   * In English, 1234.567 is rounded to 1234.57 and reads "1,234.57". Zero gives "0", which is a
   * non-empty text and so is shown. A null gives an empty text and hides the element.
   */
  protected readonly text = computed(() => {
    const { value } = this.widget();
    return typeof value === 'number' ? roundToHundredths(value).toLocaleString(this.language()) : '';
  });
}
