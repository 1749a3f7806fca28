/*
 * Shows a queue's name, as a router link once the queue service has supplied one and as plain text
 * as long as it has not.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { switchMap } from 'rxjs';
import type { MonitoredQueue } from '#shared/contact-center/queue-monitoring';
import { QueueService } from '../page/queue-service';

@Component({
  selector: 'app-queue-name',
  imports: [RouterLink],
  // The row's arrow keys lead to the link.
  template: `
    @if (link(); as link) {
      <a class="link" tabindex="-1" [routerLink]="link">{{ queue().name }}</a>
    } @else {
      {{ queue().name }}
    }
  `,
  styles: 'a { outline-offset: -1px; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QueueNameComponent {
  private readonly queueService = inject(QueueService);

  readonly queue = input.required<MonitoredQueue>();

  /**
   * When the input changes, switchMap drops the lookup for the previous queue, so a late answer to
   * it cannot replace the newer link. The value is undefined until the first answer.
   */
  protected readonly link = toSignal(
    toObservable(this.queue).pipe(switchMap((queue) => this.queueService.getQueueLink(queue))),
  );
}
