/*
 * Shows a duration as localized text in a tile, on top of the sizing and language of TextWidget.
 * Nothing is drawn until the tile is measured and a text has come.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { formatDurationText } from './formats';
import { TextWidget } from './text-widget';

@Component({
  selector: 'app-duration',
  template: `
    @if (isMeasured() && text()) {
      <div role="status" aria-live="polite" [attr.aria-label]="'Current duration is ' + text()">{{ text() }}</div>
    }
  `,
  styleUrl: './text-widget.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DurationWidgetComponent extends TextWidget {
  /**
   * A null or numeric value gives an empty text, which hides the element. Where
   * Intl.DurationFormat is missing, "26:05:09" becomes "1d 02:05:09": 26 hours are one day and 2
   * hours.
   */
  protected readonly text = computed(() => {
    const { value } = this.widget();
    return typeof value === 'string' ? formatDurationText(value, this.language()) : '';
  });
}
