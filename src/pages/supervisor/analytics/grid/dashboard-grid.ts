/*
 * Runs the GridStack grid and keeps it in step with DashboardGridService. Layouts, additions and
 * deletions come in as streams, and what the grid then looks like goes back through onChange.
 * WidgetFrames puts an Angular tile into each item, so it is matched again after each load,
 * addition and removal. Dragging is set up later still, once the handles inside the tiles exist.
 * When the component is destroyed, a save that is waiting goes out at once.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  ViewEncapsulation,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type GridItemHTMLElement, GridStack } from 'gridstack';
import { debounceTime, fromEvent, type Observable, timer } from 'rxjs';
import { RtdLogger } from '../rtd-logger';
import { DashboardGridService } from './dashboard-grid-service';
import { DragState } from './drag-state';
import { dragHandle, gridOptions, gridSettingsFor, maxColumns } from './grid-settings';
import type { GridWidgetItem } from './grid-widget-item';
import { scrollOnlyAtTheEdge } from './resize-scrolling';
import { WidgetFrames } from './widget-frames';

const LOG_SOURCE = 'DashboardGridComponent';
const RESIZE_DEBOUNCE = 200;
const dragSetUpDelay = 500;
const movingTime = 500;

/**
 * Columns across, then rows down.
 */
const arrowSteps: Record<string, [number, number] | undefined> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

@Component({
  selector: 'app-dashboard-grid',
  providers: [WidgetFrames],
  template: '<div class="grid-container"><div #grid class="grid-stack" tabindex="-1"></div></div>',
  styleUrl: './dashboard-grid.css',
  // The grid layout makes its own elements.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardGridComponent {
  private readonly gridService = inject(DashboardGridService);
  private readonly frames = inject(WidgetFrames);
  private readonly dragState = inject(DragState);
  private readonly logger = inject(RtdLogger);
  private readonly destroyRef = inject(DestroyRef);
  private readonly element = viewChild.required<ElementRef<HTMLElement>>('grid');
  /**
   * Names the grid events that onChange must not hear just now; undefined lets them all through.
   */
  private ignored: 'added' | 'all' | undefined;

  constructor() {
    afterNextRender(() => this.start());
  }

  private start(): void {
    this.logger.log('Initializing Dashboard Grid', LOG_SOURCE);
    // The grid gets a copy, so that nothing it may write into its options reaches the shared
    // gridOptions.
    const grid = GridStack.init(structuredClone(gridOptions), this.element().nativeElement);
    grid.on('added change removed', ({ type }: Event) => {
      if (this.ignored !== 'all' && this.ignored !== type) this.onChange(grid);
    });
    grid.on('dragstart dragstop', ({ type }: Event) => this.dragState.set(type === 'dragstart'));
    // Changes the library for the whole page, not just for this grid. Calling it for each new grid
    // does not stack up, as the replacement calls the function that was read when the module
    // loaded.
    scrollOnlyAtTheEdge();
    this.applyCellHeight(grid);
    this.follow(fromEvent(window, 'resize').pipe(debounceTime(RESIZE_DEBOUNCE)), () => this.applyCellHeight(grid));
    this.follow(fromEvent<KeyboardEvent>(grid.el, 'keydown'), (event) => this.moveByKey(grid, event));
    // The latest layout comes during this very call, so the handlers and the cell height have to
    // be in place above it.
    this.follow(this.gridService.gridWidgets$, (items) => items.length > 0 && this.load(grid, items));
    this.follow(this.gridService.deleteWidget$, (id) => this.remove(grid, id));
    this.follow(this.gridService.createWidget$, (item) => this.add(grid, item));
    // The handlers come off first, or the removals of the teardown would be noted as an emptied
    // layout. DragState outlives this grid, so a drag that is cut short here must be ended, or
    // whatever waits for atRest$ would go on waiting.
    this.destroyRef.onDestroy(() => {
      grid.offAll().destroy(false);
      this.dragState.set(false);
      this.gridService.saveAtOnce();
    });
  }

  private follow<Value>(stream: Observable<Value>, handle: (value: Value) => void): void {
    stream.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(handle);
  }

  /**
   * save(false) leaves out the content of the items. Only the fields of a GridWidgetItem are
   * passed on, without other state of the library. The array is new each time, which the service
   * needs to tell a newer layout from the one it is saving.
   */
  private onChange(grid: GridStack): void {
    const saved = grid.save(false) as GridWidgetItem[];
    const items = saved.map(({ id, x, y, w, h, selector, input }) => ({ id, x, y, w, h, selector, input }));
    this.gridService.noteChange(items);
  }

  private load(grid: GridStack, items: GridWidgetItem[]): void {
    this.logger.log('Loading grid layout', LOG_SOURCE, items);
    // Items that stay keep the dragging they have; only those missing from this list are set up at
    // the end.
    const before = grid.getGridItems();
    // In a window 1100 px wide this is 3, so the grid goes to 4 columns for the load and back to
    // 3. Neither switch is a change to be saved.
    const columns = grid.getColumn();
    // Loaded into fewer columns than they were arranged in, items would cover each other.
    this.ignoring('all', () => grid.column(maxColumns, 'none'));
    // It keeps its own state in what it is given.
    this.ignoring('added', () => grid.load(items.map((item) => ({ ...item }))));
    this.ignoring('all', () => grid.column(columns, 'none'));
    this.frames.match(grid.engine.nodes);
    this.setUpDragging(
      grid,
      grid.getGridItems().filter((element) => !before.includes(element)),
    );
  }

  /**
   * Covers only events raised while work() runs, as the flag is cleared straight after it.
   */
  private ignoring(events: 'added' | 'all', work: () => void): void {
    this.ignored = events;
    work();
    this.ignored = undefined;
  }

  /**
   * A new widget has no place yet, and its x and y of 0 would claim the top left corner. Without
   * them the library looks for a free spot. The added event is not ignored here, which is how the
   * new layout gets saved.
   */
  private add(grid: GridStack, { x: _x, y: _y, ...item }: GridWidgetItem): void {
    this.logger.log('Adding widget to grid', LOG_SOURCE, item);
    const element = grid.addWidget({ ...item });
    this.frames.match(grid.engine.nodes);
    if (!element) return;
    this.setUpDragging(grid, [element]);
    this.showOnceInPlace(element);
  }

  /**
   * Scrolling goes by where the element is at that moment, so it waits until the item has finished
   * moving.
   */
  private showOnceInPlace(element: Element): void {
    this.follow(timer(movingTime), () => element.scrollIntoView({ block: 'nearest', behavior: 'smooth' }));
  }

  private remove(grid: GridStack, widgetId: string): void {
    this.logger.log('Deleting widget from grid', LOG_SOURCE, { widgetId });
    // An id that the grid does not hold changes nothing, not even the focus.
    const element = grid.engine.nodes.find(({ id }) => id === widgetId)?.el;
    if (!element) return;
    // The menu that had the focus goes with its widget. Not to the neighbour's menu: a held Enter would remove them all.
    const neighbour = element.nextElementSibling ?? element.previousElementSibling;
    const tile = neighbour?.querySelector<HTMLElement>('app-base-widget');
    (tile ?? grid.el).focus({ preventScroll: !tile });
    // Raises the removed event, through which the smaller layout is noted and saved. The match
    // after it destroys the frame, as its id is no longer among the nodes.
    grid.removeWidget(element);
    this.frames.match(grid.engine.nodes);
  }

  /** Anew, as the frames with their handles are drawn after the items. */
  private setUpDragging(grid: GridStack, elements: GridItemHTMLElement[]): void {
    // In the meantime an item may have been removed, and then it has no gridstackNode. One that
    // the user is dragging or resizing is passed over, so that the gesture is not broken off.
    this.follow(timer(dragSetUpDelay), () => {
      for (const element of elements) {
        const isHeld = element.matches('.ui-draggable-dragging, .ui-resizable-resizing');
        if (element.gridstackNode && !isHeld) grid.prepareDragDrop(element, true);
      }
    });
  }

  private moveByKey(grid: GridStack, event: KeyboardEvent): void {
    // A key counts only on a drag handle inside an item. preventDefault comes after that check, so
    // elsewhere the arrows still scroll the page.
    const step = arrowSteps[event.key];
    const element = (event.target as Element).closest(dragHandle)?.closest<GridItemHTMLElement>('.grid-stack-item');
    if (!step || !element?.gridstackNode) return;
    event.preventDefault();
    const { x = 0, y = 0, w = 1, h = 1 } = element.gridstackNode;
    const [across, down] = step;
    // With Shift the tile is resized instead of moved. The width stops at the right edge: at x 2
    // of 4 columns, a width of 2 stays at min(3, 4 - 2) = 2. The height has no upper limit here,
    // and neither falls below 1.
    grid.update(
      element,
      event.shiftKey
        ? { w: Math.max(1, Math.min(w + across, grid.getColumn() - x)), h: Math.max(1, h + down) }
        : { x: Math.max(0, x + across), y: Math.max(0, y + down) },
    );
    this.showOnceInPlace(element);
  }

  /**
   * Runs at the start and again once the window has kept its size for 200 ms.
   */
  private applyCellHeight(grid: GridStack): void {
    const width = window.innerWidth;
    const { breakpoint, cellHeight } = gridSettingsFor(width);
    grid.cellHeight(cellHeight);
    this.logger.log(`Grid settings for window width: ${width}px, Breakpoint: ${breakpoint}`, LOG_SOURCE, {
      breakpoint,
      width,
      cellHeight,
      gridOptions,
    });
  }
}
