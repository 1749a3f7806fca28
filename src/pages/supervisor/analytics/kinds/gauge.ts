/*
 * Draws a metric as a half-circle ApexCharts gauge. Signals derive percent, label, colour and size
 * from the inputs, and one computed value joins them into chart options. New options wait for a
 * short pause and for the drag state to be at rest, then replace the whole chart. Destroying the
 * component cancels a waiting redraw and destroys the chart.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import ApexCharts, { type ApexOptions } from 'apexcharts';
import { map, switchMap, take, timer } from 'rxjs';
import { MetricDataType } from '#shared/contact-center/dashboard';
import { DataSourcesService } from '../catalogues/data-sources-service';
import { DragState } from '../grid/drag-state';
import { roundToHundredths } from './formats';
import type { LiveWidget, WidgetDimensions } from './live-widget';
import { gaugeSizeFor } from './sizes';
import { getChartThresholdColor } from './thresholds';

/**
 * In milliseconds. Options that arrive within this time replace those that wait, so a burst of
 * changes leads to one drawing.
 */
const redrawDelay = 200;

/** The chart makes room for a whole circle, so it is twice as large as the half that shows. */
function chartOptions(
  percent: number,
  label: string,
  color: string,
  size: ReturnType<typeof gaugeSizeFor>,
): ApexOptions {
  return {
    chart: {
      type: 'radialBar',
      width: 2 * size.width,
      height: 2 * size.height,
      animations: { enabled: false },
      sparkline: { enabled: true },
      redrawOnWindowResize: true,
      redrawOnParentResize: false,
    },
    series: [percent],
    colors: [color],
    fill: { opacity: 1 },
    states: { hover: { filter: { type: 'none' } }, active: { filter: { type: 'none' } } },
    plotOptions: {
      radialBar: {
        startAngle: -90,
        endAngle: 90,
        hollow: { size: '60%', margin: 0 },
        track: { background: '#E2E2E4', strokeWidth: '100%', margin: 0 },
        barLabels: { enabled: false },
        dataLabels: {
          name: { show: false },
          value: {
            // Ignores the number that ApexCharts passes and shows the finished label, since the
            // chart cannot know whether the metric is a percentage or a count.
            formatter: () => label,
            offsetY: 0,
            fontFamily: 'Noto Sans',
            fontSize: `${size.fontSize}px`,
            fontWeight: 600,
            color: '#1E1F21',
          },
        },
      },
    },
  };
}

/**
 * The host has the size of the visible half, while the chart inside is twice that: 360 by 192
 * pixels in a host of 180 by 96. "flex: none" keeps the chart from shrinking to fit, and centring
 * puts the half circle in the middle.
 */
@Component({
  selector: 'app-gauge',
  template: '<div #chart></div>',
  styles: ':host { display: flex; flex: none; justify-content: center; } div { flex: none; pointer-events: none; }',
  host: {
    role: 'img',
    '[attr.aria-label]': '"Current value is " + label()',
    '[style.width.px]': 'size().width',
    '[style.height.px]': 'size().height',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GaugeWidgetComponent {
  /**
   * requireSync makes toSignal throw unless the stream has a value on subscription. In return,
   * label need not deal with an undefined list.
   */
  private readonly dataSources = toSignal(inject(DataSourcesService).availableDataSources$, { requireSync: true });
  private readonly element = viewChild.required<ElementRef<HTMLElement>>('chart');
  private chart?: ApexCharts;

  readonly widget = input.required<LiveWidget>();
  readonly widgetDimensions = input.required<WidgetDimensions>();

  protected readonly size = computed(() => gaugeSizeFor(this.widgetDimensions()));
  /**
   * Number(null) is 0, so before the first value the gauge stands at 0.
   */
  protected readonly percent = computed(() => roundToHundredths(Number(this.widget().value)));
  /** Seven calls are no 7 %. */
  protected readonly label = computed(() => {
    // A source that is not in the list counts as a percentage: 62.349 then reads "62.35%", while
    // an integer source with 7 reads "7".
    const source = this.dataSources().find(({ type }) => type === this.widget().metric.dataSource.type);
    return this.percent() + (source?.dataType === MetricDataType.INTEGER ? '' : '%');
  });
  /**
   * Uses the stored value, not the rounded one. With a warning range of 50 to 75, a value of
   * 75.004 reads as 75 but already lies outside the range.
   */
  private readonly color = computed(() => getChartThresholdColor(this.widget()));

  constructor() {
    const { atRest$ } = inject(DragState);
    // The computed gives a new object only when one of its four parts changes. gaugeSizeFor
    // returns rows of a fixed table, so neither a resize within one row nor a new widget object
    // with the same value and colour causes a redraw.
    toObservable(computed(() => chartOptions(this.percent(), this.label(), this.color(), this.size())))
      .pipe(
        // Not `debounce`, which at the end gives what still waits: a chart fails in a tile that is gone.
        switchMap((options) =>
          timer(redrawDelay).pipe(
            switchMap(() => atRest$),
            take(1),
            map(() => options),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe((options) => this.redraw(options));
    inject(DestroyRef).onDestroy(() => this.chart?.destroy());
  }

  /**
   * Reads the required view child, which exists only once the view is rendered. The delay in the
   * constructor's pipe sees to that.
   */
  private redraw(options: ApexOptions): Promise<void> {
    // Not `updateOptions`: in 4.7 it takes new options for a repeat of themselves, and draws nothing.
    this.chart?.destroy();
    this.chart = new ApexCharts(this.element().nativeElement, options);
    return this.chart.render();
  }
}
