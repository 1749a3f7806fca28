/*
 * Prepares the queue totals for tiles and for spoken text. Two of the totals, the queue with the
 * most customers and the one with the longest wait, can each carry an action component handed in
 * from outside, and actionFor builds the state for both. The current time follows a shared clock,
 * while the spoken texts are computed apart from it.
 */
import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input, signal, type Type } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe, TranslocoService } from '@jsverse/transloco';
import { StrellEllipsisHint } from '#pages/kit/ellipsis';
import { StrellTooltip } from '#pages/kit/tooltip';
import { MonitoringHubStatePresentationService } from '#pages/plugins/contact-center-shared/hub/monitoring-hub-state-presentation-service';
import type { QueuesTotals } from '#pages/plugins/contact-center-shared/queues/queues-totals';
import { DurationInMssPipe } from '#pages/plugins/contact-center-shared/views/duration-in-mss-pipe';
import { WaitTimeComponent } from '#pages/plugins/contact-center-shared/views/wait-time';
import { PercentFormatPipe } from './pipes';

const texts = 'CONTACTCENTER_NEW.MONITORING.';

/** Each tile is one group with one name: its visible parts are hidden from assistive technology. */
@Component({
  selector: 'cca-queues-metrics',
  imports: [NgComponentOutlet, PercentFormatPipe, StrellEllipsisHint, StrellTooltip, TranslocoPipe, WaitTimeComponent],
  templateUrl: './queues-metrics.html',
  styleUrl: './queues-metrics.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QueuesMetricsComponent {
  private readonly transloco = inject(TranslocoService);
  private readonly durationInMssPipe = inject(DurationInMssPipe);

  readonly metrics = input<QueuesTotals>();
  readonly globalServiceLevel = input<number>();
  readonly actionComponent = input<Type<unknown>>();
  readonly isSidePanelOpen = input(false);

  protected readonly texts = texts;
  protected readonly now = toSignal(inject(MonitoringHubStatePresentationService).dateNow$, { requireSync: true });
  /**
   * Each call makes its own showsButton signal, so one action can hide its button without changing
   * the layout of the other tile.
   */
  protected readonly maxCustomersAction = this.actionFor('maxCustomersQueue');
  protected readonly longestWaitAction = this.actionFor('longestWaitTimeQueue');

  /** Follows the totals and not the clock, or a screen reader would never finish it. */
  protected readonly longestWaitTimeLabel = computed(() => {
    const queue = this.metrics()?.longestWaitTimeQueue;
    // There is no sentence without a queue or a start time, and a start time of 0 counts as none.
    if (!queue?.minStartTime) return undefined;
    // Date.now() is not a signal, so it adds no dependency. Reading now() here would compute the
    // label again at every tick.
    const time = this.durationInMssPipe.transform(queue.minStartTime, Date.now(), true);
    // A queue with exceeding above 0 is spoken by name; otherwise the sentence carries the time
    // alone.
    return queue.exceeding > 0
      ? this.transloco.translate(`${texts}ACCESSIBILITY_LONGEST_WAIT_TIME_EXCEEDED_QUEUE_NAME`, {
          queueName: queue.name,
          minStartTime: time,
        })
      : this.transloco.translate(`${texts}ACCESSIBILITY_LONGEST_WAIT_TIME`, { time });
  });

  protected readonly spokenServiceLevel = computed(() => {
    const digits = { minimumFractionDigits: 2, maximumFractionDigits: 2 };
    // A level of 87.5 becomes "87.50%" in English and "87,50%" in German. The check that follows
    // looks at the text and not the number, so a level of 0 still reads "0.00%" in English and a
    // missing one gives the dash.
    const level = this.globalServiceLevel()?.toLocaleString(this.transloco.getActiveLang(), digits);
    return level ? `${level}%` : '–';
  });

  /** While its action shows a button, a tile has one line left for name and value. */
  private actionFor(queue: 'maxCustomersQueue' | 'longestWaitTimeQueue') {
    // Starts as true, so an action counts as showing its button until it says otherwise through
    // setShowButton. The setter can be handed over bare, since a signal's set does not depend on
    // "this".
    const showsButton = signal(true);
    return {
      isInline: computed(() => this.actionComponent() !== undefined && showsButton()),
      inputs: computed(() => ({
        queueId: this.metrics()?.[queue]?.id,
        metricsMode: true,
        setShowButton: showsButton.set,
        isFocusable: !this.isSidePanelOpen(),
      })),
    };
  }
}
