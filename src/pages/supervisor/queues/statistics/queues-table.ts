/*
 * Takes queues, totals and the current sort from outside and reports back what the user does. It
 * sorts nothing itself: a new sort leaves through sortChanged, and the queues have to come back in
 * the matching order. Selection takes another way: a chosen id goes to the selection service, and
 * the selected queue arrives as an input, so the table keeps no selection of its own. After its
 * first rendering it may also take the keyboard focus.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  output,
  ViewEncapsulation,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellEllipsisHint } from '#pages/kit/ellipsis';
import { StrellArrowNavigationTableCol, StrellArrowUpDownNavigation } from '#pages/kit/table/arrow-navigation';
import { type Sort, StrellSortContainerDirective } from '#pages/kit/table/sort-container';
import { StrellSortHeaderComponent } from '#pages/kit/table/sort-header';
import { strellTableDirectives } from '#pages/kit/table/table';
import { StrellTooltip } from '#pages/kit/tooltip';
import type { AdditionalQueueColumn } from '#pages/plugins/contact-center-shared/queues/additional-queue-data-service';
import { QueueSelectionService } from '#pages/plugins/contact-center-shared/queues/queue-selection-service';
import type { QueueSort } from '#pages/plugins/contact-center-shared/queues/queue-sort';
import type { QueuesTotals } from '#pages/plugins/contact-center-shared/queues/queues-totals';
import type { MonitoredQueue } from '#shared/contact-center/queue-monitoring';
import { CountCellComponent } from './count-cell';
import { QueueRowComponent } from './queue-row';

/** Each also has a description, under its text's key followed by "_DESCRIPTION". */
const numericColumns = [
  { id: 'waiting', name: 'waiting', text: 'WAITING' },
  { id: 'exceeding', name: 'exceeding', text: 'EXCEEDING' },
  { id: 'minStartTime', name: 'wait-time', text: 'WAIT_TIME' },
  { id: 'callbacks', name: 'callbacks', text: 'CALLBACKS' },
  { id: 'agentsLogged', name: 'agents', text: 'AGENTS' },
  { id: 'agentsAvailable', name: 'available', text: 'AVAILABLE' },
];

/**
 * Without encapsulation the stylesheet applies to the whole page, so its selectors must be narrow
 * enough not to catch other tables.
 */
@Component({
  selector: 'cca-queues-table',
  imports: [
    ...strellTableDirectives,
    CountCellComponent,
    QueueRowComponent,
    StrellArrowNavigationTableCol,
    StrellArrowUpDownNavigation,
    StrellEllipsisHint,
    StrellSortContainerDirective,
    StrellSortHeaderComponent,
    StrellTooltip,
    TranslocoPipe,
  ],
  templateUrl: './queues-table.html',
  styleUrl: './queues-table.css',
  // The styles reach into the rows and cells.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QueuesTableComponent {
  private readonly queueSelectionService = inject(QueueSelectionService);

  readonly sortingOptions = input.required<QueueSort>();
  /** In the order in which they are shown. */
  readonly queues = input.required<MonitoredQueue[]>();
  readonly selectedQueue = input<MonitoredQueue>();
  readonly metrics = input<QueuesTotals>();
  readonly additionalColumns = input<AdditionalQueueColumn[]>([]);
  readonly showJoinedCheckMark = input(false);
  readonly isSidePanelOpen = input(false);
  readonly sortChanged = output<Sort>();

  /**
   * Template expressions reach class members and not module constants, so the list is repeated
   * here.
   */
  protected readonly numericColumns = numericColumns;
  /**
   * An id still matches when the same queue arrives as a new object, where comparing references
   * would fail. It is undefined while no queue is selected.
   */
  protected readonly selectedId = computed(() => this.selectedQueue()?.id);
  /**
   * Undefined, and so falsy, until the service first emits.
   */
  protected readonly hasHierarchy = toSignal(this.queueSelectionService.allAgentsInHierarchyAvailable$);

  constructor() {
    // Fetched here because the callback below runs after the constructor, where inject() would
    // throw.
    const table = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // The button that led back from a queue's page is gone, and the focus with it.
    afterNextRender(() => {
      // The body is the active element when nothing has the focus, so a focus held elsewhere is
      // left alone. The first element in the table body with tabindex 0 receives it; if there is
      // none, nothing happens.
      if (document.activeElement === document.body) table.querySelector<HTMLElement>('tbody [tabindex="0"]')?.focus();
    });
  }

  /**
   * Called without an id, it passes on undefined. QueuesSidePanelService reads an undefined id as
   * no selection, and can then turn to the hierarchy panel.
   */
  protected onQueueSelect(id?: number): void {
    this.queueSelectionService.setSelectedQueue(id);
  }
}
