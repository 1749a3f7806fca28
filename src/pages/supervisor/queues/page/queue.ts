/*
 * Shows one queue with its tabs, and the component of the chosen one. The state lives in a
 * QueueInteractionsService provided here, so each page has its own, and it ends with the page. The
 * constructor starts it, and signals carry its streams to the template.
 */
import { AsyncPipe, NgComponentOutlet } from '@angular/common';
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  type ElementRef,
  inject,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellCounter } from '#pages/kit/counter';
import { StrellEllipsisHint } from '#pages/kit/ellipsis';
import { StrellIcon } from '#pages/kit/icon';
import { StrellSegmented } from '#pages/kit/segmented';
import { ConnectionErrorComponent } from '../connection-error';
import { QueueInteractionsService } from './queue-interactions-service';

@Component({
  selector: 'app-queue',
  imports: [
    AsyncPipe,
    ConnectionErrorComponent,
    NgComponentOutlet,
    StrellCounter,
    StrellEllipsisHint,
    StrellIcon,
    StrellSegmented,
    TranslocoPipe,
  ],
  providers: [QueueInteractionsService],
  templateUrl: './queue.html',
  styleUrl: './queue.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QueueComponent {
  /**
   * Required, so reading it before the first rendering would throw.
   */
  private readonly heading = viewChild.required<ElementRef<HTMLElement>>('heading');

  protected readonly page = inject(QueueInteractionsService);
  protected readonly queue = toSignal(this.page.queue$);
  /**
   * `requireSync` holds because the service starts with an empty list; `options()` is therefore
   * never undefined.
   */
  protected readonly options = toSignal(this.page.options$, { requireSync: true });
  protected readonly activeOption = toSignal(this.page.activeOption$);
  /** The options are made anew when a flag changes, while the active one stays. */
  protected readonly chosen = computed(() =>
    this.options().find(({ interactionsType }) => interactionsType === this.activeOption()?.interactionsType),
  );

  constructor() {
    // The signals above are subscribed already and receive the tabs as they arrive.
    this.page.initialize();
    // The link that led here is gone, and the focus with it.
    afterNextRender(() => this.heading().nativeElement.focus());
  }
}
