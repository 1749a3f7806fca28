/*
 * Renders a table row for one monitored queue, with everything but the clock coming in through
 * inputs. The queue arrives through the same attribute that selects the component, so a single
 * binding on a tr both creates the row and feeds it. The parent also decides on the extra columns
 * and the check mark.
 */
import { AsyncPipe, NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellEllipsisHint } from '#pages/kit/ellipsis';
import { StrellIcon } from '#pages/kit/icon';
import { StrellTableCol } from '#pages/kit/table/table';
import { StrellTooltip } from '#pages/kit/tooltip';
import { MonitoringHubStatePresentationService } from '#pages/plugins/contact-center-shared/hub/monitoring-hub-state-presentation-service';
import type { AdditionalQueueColumn } from '#pages/plugins/contact-center-shared/queues/additional-queue-data-service';
import { WaitTimeComponent } from '#pages/plugins/contact-center-shared/views/wait-time';
import type { MonitoredQueue } from '#shared/contact-center/queue-monitoring';
import { CountCellComponent } from './count-cell';
import { QueueTypePipe } from './pipes';
import { QueueNameComponent } from './queue-name';

/** A view of its own, so that a changed queue draws one row again and not the table. Styled by the table. */
@Component({
  selector: 'tr[appQueueRow]',
  imports: [
    AsyncPipe,
    CountCellComponent,
    NgComponentOutlet,
    QueueNameComponent,
    QueueTypePipe,
    StrellEllipsisHint,
    StrellIcon,
    StrellTableCol,
    StrellTooltip,
    TranslocoPipe,
    WaitTimeComponent,
  ],
  templateUrl: './queue-row.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QueueRowComponent {
  /**
   * Inputs are compared by identity: a queue changed in place, under the same reference, does not
   * mark the row for redrawing.
   */
  readonly queue = input.required<MonitoredQueue>({ alias: 'appQueueRow' });
  readonly additionalColumns = input.required<AdditionalQueueColumn[]>();
  readonly showJoinedCheckMark = input.required<boolean>();

  /**
   * Left as an observable for the async pipe, which ends its subscription when the row is
   * destroyed.
   */
  protected readonly dateNow$ = inject(MonitoringHubStatePresentationService).dateNow$;
}
