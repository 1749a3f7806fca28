/*
 * Draws one tile: a skeleton while it loads, then the header with either the chart or the error. A
 * widget that is set goes straight to the tile's own BaseWidgetService, whose signals decide what
 * the template shows. The chart's component is chosen there and created through NgComponentOutlet,
 * with the widget and the measured size of the tile as its inputs.
 */
import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, ElementRef, Input, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { debounceTime, map, Observable } from 'rxjs';
import type { DashboardWidget } from '#shared/contact-center/dashboard';
import { getBannerThresholdColor } from '../kinds/thresholds';
import { BaseWidgetErrorComponent } from './base-widget-error';
import { BaseWidgetHeaderComponent } from './base-widget-header';
import { BaseWidgetService } from './base-widget-service';
import { WidgetSkeletonComponent } from './widget-skeleton';

const RESIZE_DEBOUNCE = 150;

/**
 * Each subscription has an observer of its own, which is disconnected on unsubscribing.
 * ResizeObserver also reports when it begins to observe, so the first size comes without a resize.
 */
function resizesOf(element: Element): Observable<void> {
  return new Observable((subscriber) => {
    const observer = new ResizeObserver(() => subscriber.next());
    observer.observe(element);
    return () => observer.disconnect();
  });
}

/** One tile of the grid. */
@Component({
  selector: 'app-base-widget',
  imports: [BaseWidgetErrorComponent, BaseWidgetHeaderComponent, NgComponentOutlet, WidgetSkeletonComponent],
  providers: [BaseWidgetService],
  // The header is there from the start, hidden: the grid looks for its drag handle only once.
  template: `
    @if (state.isLoading()) {
      <app-widget-skeleton [rowNumber]="row()" />
    }
    @if (state.widget(); as widget) {
      <app-base-widget-header
        [hidden]="state.isLoading()"
        [widget]="widget"
        [bannerColor]="state.widgetError() ? '' : bannerColorOf(widget)"
      />
      @if (state.widgetError()) {
        <app-base-widget-error autotest-selector="widget-error" />
      } @else if (!state.isLoading()) {
        <div class="chart">
          <ng-container
            *ngComponentOutlet="state.component() ?? null; inputs: { widget, widgetDimensions: widgetDimensions() }"
          />
        </div>
      }
    }
  `,
  styleUrl: './base-widget.css',
  host: {
    role: 'group',
    tabindex: '-1',
    '[attr.aria-label]': 'state.widget()?.title',
    '[attr.aria-busy]': 'state.isLoading()',
    '[class.loading]': 'state.isLoading()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BaseWidgetComponent {
  /**
   * Has to stand above widgetDimensions, whose initialiser reads it.
   */
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Of the grid. */
  readonly row = input(0);

  protected readonly state = inject(BaseWidgetService);
  protected readonly bannerColorOf = getBannerThresholdColor;
  /**
   * Stays at 0 by 0 until the size has been still for 150 ms, so a chart that is drawn sooner is
   * given zeros first. While a tile is being resized, only the size it comes to rest at gets
   * through.
   */
  protected readonly widgetDimensions = toSignal(
    resizesOf(this.host).pipe(
      debounceTime(RESIZE_DEBOUNCE),
      map(() => ({ width: this.host.offsetWidth, height: this.host.offsetHeight })),
    ),
    { initialValue: { width: 0, height: 0 } },
  );

  /**
   * Each assignment starts a load at once, even before the first rendering: WidgetFrames sets the
   * widget before it attaches the view.
   */
  @Input({ required: true }) set widget(widget: DashboardWidget) {
    this.state.setWidget(widget);
  }
}
