/*
 * Draws the top of a widget tile: a coloured banner, the title with its options, and a line with
 * the entity and the period. The widget comes in as an input, while the entity text is worked out
 * from its metric, the loaded data sources and the translations. A small component of its own
 * renders the period.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoService } from '@jsverse/transloco';
import { StrellEllipsisHint } from '#pages/kit/ellipsis';
import { MetricPeriod } from '#shared/contact-center/dashboard';
import { DataSourcesService } from '../catalogues/data-sources-service';
import type { LiveWidget } from '../kinds/live-widget';
import { BANNER_THRESHOLD_COLORS } from '../kinds/thresholds';
import { BaseWidgetOptionsComponent } from './base-widget-options';
import { entityText } from './entity-text';

@Component({
  selector: 'app-base-widget-period',
  template: `
    @if (period() === live) {
      <span class="live-bullet"></span>
    }
    <span autotest-selector="widget-period">{{ period() }}</span>
  `,
  styles: `
    :host { display: flex; flex: none; align-items: center; gap: var(--space-1); }
    .live-bullet { width: 8px; height: 8px; border-radius: 50%; background: #4d9f00; }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BaseWidgetPeriodComponent {
  readonly period = input.required<string>();

  /**
   * Templates can reach only members of the class, so the enum value is exposed here for the
   * comparison.
   */
  protected readonly live = MetricPeriod.LIVE;
}

@Component({
  selector: 'app-base-widget-header',
  imports: [BaseWidgetOptionsComponent, BaseWidgetPeriodComponent, StrellEllipsisHint],
  template: `
    <div class="banner" [style.background]="bannerColor()"></div>
    <div class="title">
      <h3 autotest-selector="widget-title" strellEllipsisHint>{{ widget().title }}</h3>
      <app-base-widget-options [widget]="widget()" />
    </div>
    <div class="scope strell-caption">
      <span class="widget-entity accented" autotest-selector="widget-entity" strellEllipsisHint>{{ entity() }}</span>
      <app-base-widget-period [period]="widget().metric.period.period" />
    </div>
  `,
  styleUrl: './base-widget-header.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BaseWidgetHeaderComponent {
  private readonly transloco = inject(TranslocoService);
  /**
   * The source is backed by a BehaviorSubject and emits on subscription, which requireSync
   * demands; toSignal would throw otherwise. Until the catalogue is loaded the signal holds an
   * empty list.
   */
  private readonly dataSources = toSignal(inject(DataSourcesService).availableDataSources$, { requireSync: true });

  readonly widget = input.required<LiveWidget>();
  readonly bannerColor = input(BANNER_THRESHOLD_COLORS.default);

  /**
   * Computed again when the widget or the data sources change, so a header drawn before the
   * sources arrive is brought up to date afterwards.
   */
  protected readonly entity = computed(() =>
    entityText(this.widget().metric, this.dataSources(), (key) => this.transloco.translate(key)),
  );
}
