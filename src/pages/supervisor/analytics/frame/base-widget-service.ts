/*
 * Holds what one tile shows as signals and feeds them from the live stream of its metric.
 * setWidget stores the widget without a value, and reloadWidget drops the earlier subscription
 * before it starts a new one. Each message then goes to show or to handleWidgetError. The action
 * of an error leads back to reloadWidget, so a retry takes the same path as the first load.
 */
import { Injectable, inject, type OnDestroy, signal, type Type } from '@angular/core';
import { type Subscription, switchMap } from 'rxjs';
import type { DashboardWidget } from '#shared/contact-center/dashboard';
import { WidgetsService } from '../catalogues/widgets-service';
import type { LiveWidget } from '../kinds/live-widget';
import { thresholdsOf } from '../kinds/thresholds';
import type { MetricData } from '../metrics/metric-data';
import { MetricsService } from '../metrics/metrics-service';
import { RtdLogger } from '../rtd-logger';
import { WidgetErrorCode } from '../widget-error-code';

const source = 'BaseWidgetService';

export interface WidgetError {
  /** A translation key. */
  description: string;
  action(): void;
}

/** The state of one tile. */
@Injectable()
export class BaseWidgetService implements OnDestroy {
  private readonly widgets = inject(WidgetsService);
  private readonly metrics = inject(MetricsService);
  private readonly logger = inject(RtdLogger);
  private currentMetricId?: string;
  private subscription?: Subscription;

  readonly widget = signal<LiveWidget | undefined>(undefined);
  readonly component = signal<Type<unknown> | undefined>(undefined);
  readonly isLoading = signal(true);
  readonly widgetError = signal<WidgetError | undefined>(undefined);

  setWidget(widget: DashboardWidget): void {
    // The null value keeps a figure of the earlier widget from showing under the new one.
    this.widget.set({ ...widget, value: null, thresholds: thresholdsOf(widget) });
    this.reloadWidget();
  }

  reloadWidget(): void {
    const widget = this.widget();
    if (!widget) return;
    this.cleanupSubscriptions();
    this.widgetError.set(undefined);
    this.isLoading.set(true);
    this.component.set(this.widgets.getWidgetComponent(widget));
    this.subscription = this.widgets
      .isWidgetSupported(widget)
      .pipe(switchMap(() => this.metrics.subscribeMetric(widget.metric)))
      .subscribe({
        next: (data) => {
          // Kept for a message with an error too, since cleanupSubscriptions needs the id to let
          // go of the metric.
          this.currentMetricId = data.id;
          if (data.error) this.handleWidgetError(data.error);
          else this.show(widget, data);
        },
        // This kind of failure ends the stream, so new values need a reload. After a data.error
        // the stream goes on, and the next good value clears the error.
        error: (error) => this.handleWidgetError(error),
      });
  }

  ngOnDestroy(): void {
    this.cleanupSubscriptions();
  }

  private show(widget: LiveWidget, data: MetricData): void {
    const { value } = data;
    // A null changes no signal: a tile that is loading stays so, and one with a value keeps it.
    // Zero is not null and is shown.
    if (value === null) {
      this.logger.warn(`Widget ${widget.id} received a metric value that is null or undefined`, source, data);
      return;
    }
    this.logger.info(`Widget ${widget.id} received new metric value`, source, value);
    this.widget.set({ ...widget, value });
    this.widgetError.set(undefined);
    this.isLoading.set(false);
  }

  private handleWidgetError({ message }: Error): void {
    this.logger.error(`Base widget error: ${message}`, source);
    const text = message === WidgetErrorCode.WIDGET_NOT_SUPPORTED ? 'UNSUPPORTED_WIDGET' : 'LOAD_FAILED';
    this.widgetError.set({ description: `RTD.WIDGET.ERRORS.${text}`, action: () => this.reloadWidget() });
    this.isLoading.set(false);
  }

  private cleanupSubscriptions(): void {
    this.subscription?.unsubscribe();
    // The id is known only once a message has come; before that there is just the stream to close.
    // It is cleared afterwards, so a second call does not unsubscribe the same metric again.
    if (this.currentMetricId) this.metrics.unsubscribeMetric(this.currentMetricId);
    this.currentMetricId = undefined;
  }
}
