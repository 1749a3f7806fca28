/*
 * Gives interaction lists their common behaviour, while a derived class supplies the stream of
 * rows and the id of a row. New rows first have the keyboard focus moved off a vanishing row and
 * then reach the signal for the template. Clicks and keys take the opposite way: from the DOM
 * element to an id, from the id to the shown row, and on to the context service. For this, the id
 * in the attribute must equal what getInteractionId returns.
 */
import { DestroyRef, Directive, ElementRef, Input, inject, type OnInit, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, type Observable } from 'rxjs';
import type { MonitoredQueue } from '#shared/contact-center/queue-monitoring';
import { MonitoringHubStatePresentationService } from '../hub/monitoring-hub-state-presentation-service';
import { InteractionsListContextService } from './interactions-list-context-service';
import { QueueInteractionSelectionService } from './queue-interaction-selection-service';

/**
 * Dates and the start are in milliseconds since the epoch, as they are compared with Date.now();
 * the threshold is a length of time.
 */
interface DueDates {
  dueDate?: number;
  holdDueDate?: number;
  startTime?: number;
  thresholdMs?: number;
}

/** Neither a missing start nor a threshold of 0 sets a limit. */
export function dueDateOf(startTime?: number, thresholdMs?: number): number | undefined {
  // A start of 1,000 with a threshold of 500 gives 1,500.
  return startTime && thresholdMs ? startTime + thresholdMs : undefined;
}

/** Each row of a derived list carries its id in `data-interaction-id`. */
@Directive()
export abstract class InteractionsListBase<Row extends object> implements OnInit {
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly context = inject(InteractionsListContextService);
  private readonly hubState = inject(MonitoringHubStatePresentationService);
  private readonly selected = toSignal(inject(QueueInteractionSelectionService).selectedInteraction$);

  protected readonly destroyRef = inject(DestroyRef);
  /**
   * Keeps the latest queue, so a derived stream that is subscribed to in ngOnInit still gets the
   * one set before.
   */
  protected readonly queueSubject = new BehaviorSubject<MonitoredQueue | undefined>(undefined);
  protected readonly isOffline$ = this.hubState.isOffline$;
  protected readonly isOffline = toSignal(this.isOffline$);
  protected readonly now = toSignal(this.hubState.dateNow$, { requireSync: true });
  protected readonly interactionsForTemplate = signal<Row[]>([]);
  protected readonly tableAnimationDisabled = signal(true);

  protected abstract readonly interactions$: Observable<Row[]>;
  protected abstract getInteractionId(row: Row): string;

  @Input() set queue(queue: MonitoredQueue | undefined) {
    this.queueSubject.next(queue);
  }

  /**
   * The subscription has to wait until here: while the base class is being constructed, the
   * derived class's interactions$ is not yet set.
   */
  ngOnInit(): void {
    this.interactions$.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((rows) => {
      // Must come before the signal is set, as it needs the old rows both in the signal and in the
      // DOM.
      this.passFocusOn(rows);
      this.interactionsForTemplate.set(rows);
    });
  }

  /** From a row that is about to go to its neighbour, or to the empty list. */
  private passFocusOn(rows: Row[]): void {
    const focused = this.list.querySelector<HTMLElement>('[data-interaction-id]:focus-within')?.dataset.interactionId;
    const staying = new Set(rows.map((row) => this.getInteractionId(row)));
    // Leaves the focus alone when it is outside the rows or its row stays.
    if (!focused || staying.has(focused)) return;
    const shown = this.interactionsForTemplate().map((row) => this.getInteractionId(row));
    const position = shown.indexOf(focused);
    const isStaying = (id: string) => staying.has(id);
    // Looks downwards first, then upwards from the nearest. With a, b, c, d shown and the focus on
    // b, the new rows a and d give d; if a alone stays, the second search gives a.
    const neighbour = shown.slice(position).find(isStaying) ?? shown.slice(0, position).findLast(isStaying);
    const elements = [...this.list.querySelectorAll<HTMLElement>('[data-interaction-id]')];
    // Lets the list take the focus from a script without becoming a tab stop. It is the target
    // when no neighbour stays.
    this.list.tabIndex = -1;
    (elements.find(({ dataset }) => dataset.interactionId === neighbour) ?? this.list).focus();
  }

  /** Late enough for the first rows to stand there without one. */
  protected enableAnimationAfterInitialLoad(): void {
    setTimeout(() => this.tableAnimationDisabled.set(false), 500);
  }

  protected isSelectedInteraction(id: string): boolean {
    return this.selected()?.id === id;
  }

  /**
   * A click outside the rows finds no id and selects nothing. Neither does one on a row that is no
   * longer among the shown ones.
   */
  protected onInteractionsClick({ target }: Event): void {
    const id = (target as Element).closest<HTMLElement>('[data-interaction-id]')?.dataset.interactionId;
    const interaction = this.interactionsForTemplate().find((row) => this.getInteractionId(row) === id);
    if (id && interaction) this.context.select({ id, interaction });
  }

  /** A key on one of the row's buttons is the button's. */
  protected onInteractionsKey(event: Event): void {
    if (!(event.target as Element).hasAttribute('data-interaction-id')) return;
    // Keeps a key such as Space from also scrolling the page.
    event.preventDefault();
    this.onInteractionsClick(event);
  }

  /**
   * A limit counts as exceeded once it has passed, not at the very moment: for 1,500 that is from
   * 1,501 on. A call without a due date falls back on start plus threshold, a hold does not.
   * Without a limit the answer is false.
   */
  protected calculateIsExceeded(now: number, kind: 'onHold' | 'callDuration', dates: DueDates): boolean {
    const due =
      kind === 'onHold' ? dates.holdDueDate : (dates.dueDate ?? dueDateOf(dates.startTime, dates.thresholdMs));
    return due !== undefined && now > due;
  }
}
