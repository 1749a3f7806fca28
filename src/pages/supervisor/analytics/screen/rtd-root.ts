/*
 * Puts the screen together: the root component starts `RootService`, and the dashboard inside it
 * chooses between the error panel and the grid. That choice follows the state of the startup
 * service, while the widget count and the metrics service decide on the spinner and the connection
 * warning. Trying again goes from the error panel back to the startup service.
 */
import { ChangeDetectionStrategy, Component, ElementRef, effect, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellIcon } from '#pages/kit/icon';
import { StrellSpinner } from '#pages/kit/spinner';
import { DashboardGridComponent } from '../grid/dashboard-grid';
import { DashboardGridService } from '../grid/dashboard-grid-service';
import { MetricsService } from '../metrics/metrics-service';
import { RootService } from '../start/root-service';
import { RtdStartupService } from '../start/rtd-startup-service';
import { DashboardErrorComponent } from './dashboard-error';
import { DashboardNavComponent } from './dashboard-nav';

/**
 * Failed and loading can both be true: during another try the error panel stays and its button
 * shows the progress. The large spinner appears only without widgets, so a reload leaves existing
 * ones in view. The `tabindex` of -1 lets code focus the host without making it a stop for the Tab
 * key.
 */
@Component({
  selector: 'app-dashboard',
  imports: [
    DashboardErrorComponent,
    DashboardGridComponent,
    DashboardNavComponent,
    StrellIcon,
    StrellSpinner,
    TranslocoPipe,
  ],
  template: `
    <app-dashboard-nav [isLoading]="state().isLoading" [hasFailed]="state().hasFailed" />
    @if (state().hasFailed) {
      <app-dashboard-error [isLoading]="state().isLoading" (retry)="startup.tryAgain()" />
    } @else {
      @if (state().isLoading && widgetCount() === 0) {
        <strell-spinner autotest-selector="dashboard-loading" />
      }
      @if (metrics.isOutdated()) {
        <p class="strell-notify strell-notify_dangerous" role="alert" autotest-selector="monitoring-connection-error">
          <strell-icon name="warning" />
          {{ 'CONTACTCENTER_NEW.MONITORING.CONNECTION_ERROR' | transloco }}
        </p>
      }
      <app-dashboard-grid />
    }
  `,
  styles: `
    :host { display: flex; flex-direction: column; min-height: 100%; outline-offset: -2px; }
    strell-spinner { margin: auto; }
    p { position: sticky; top: 64px; z-index: 1; margin: 0 var(--space-5) var(--space-4); }
  `,
  host: { tabindex: '-1' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardComponent {
  protected readonly startup = inject(RtdStartupService);
  protected readonly metrics = inject(MetricsService);
  /**
   * With `requireSync` the signal has a value from the start, but creating the component throws if
   * the stream doesn't emit on subscription.
   */
  protected readonly state = toSignal(this.startup.state$, { requireSync: true });
  protected readonly widgetCount = toSignal(inject(DashboardGridService).widgetCount$, { requireSync: true });

  constructor() {
    const dashboard = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // The button that was pressed to try again gives way to the widgets.
    effect(() => {
      // Works only while the error panel is still in the document; once it is removed, the browser
      // drops the focus and the query finds nothing.
      if (!this.state().hasFailed && dashboard.querySelector('app-dashboard-error:focus-within')) dashboard.focus();
    });
  }
}

/**
 * Providing `RootService` here ties it to this component: a new one for each visit, destroyed
 * along with the screen.
 */
@Component({
  selector: 'app-rtd-root',
  imports: [DashboardComponent],
  providers: [RootService],
  template: '<div class="root-container"><app-dashboard /></div>',
  styles: `
    :host, .root-container { display: block; height: 100%; }
    .root-container { overflow: hidden auto; scroll-padding-top: 64px; background: var(--bg-default-page); }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RtdRootComponent {
  constructor() {
    // A provided service isn't created until something asks for it. Asking here runs its
    // constructor before the dashboard inside is created.
    inject(RootService);
  }
}
