/*
 * Shows how long somebody has waited or been on hold, with an icon and host classes for the
 * special cases. Both points in time come from the parent and no clock runs here, so the display
 * moves on only when the parent passes a new finish time. The visible text and the spoken label
 * use the same pipe, once in digits and once in words.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslocoService } from '@jsverse/transloco';
import { StrellIcon } from '#pages/kit/icon';
import { DurationInMssPipe } from './duration-in-mss-pipe';

@Component({
  selector: 'cca-wait-time',
  imports: [DurationInMssPipe, StrellIcon],
  template: `
    @if (isExceeded() || isHold()) {
      <strell-icon [name]="isExceeded() ? 'warning' : 'pause'" [size]="isBordered() ? 12 : 14" />
    }
    {{ startTime() | durationInMss: finishTime() }}
  `,
  styleUrl: './wait-time.css',
  host: {
    role: 'timer',
    '[class.exceeded]': 'isExceeded()',
    '[class.bordered]': 'isBordered()',
    '[class.hold]': 'isHold()',
    '[attr.aria-label]': 'label()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WaitTimeComponent {
  private readonly transloco = inject(TranslocoService);
  /**
   * The pipe again, injected as a service so that the label can be computed in code.
   */
  private readonly duration = inject(DurationInMssPipe);

  readonly startTime = input.required<number>();
  readonly finishTime = input.required<number>();
  /**
   * Wins over hold for the icon, while the host can carry both classes.
   */
  readonly isExceeded = input(false);
  readonly isBordered = input(false);
  readonly isHold = input(false);
  /** The key of a text with the placeholder `time`. */
  readonly ariaLabel = input('');

  protected readonly label = computed(() => {
    // Undefined removes the attribute, where an empty string would leave an empty label.
    if (!this.ariaLabel()) return undefined;
    const time = this.duration.transform(this.startTime(), this.finishTime(), true);
    return this.transloco.translate(this.ariaLabel(), { time });
  });
}
