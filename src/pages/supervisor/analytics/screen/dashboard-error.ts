/*
 * Shows that the dashboard couldn't be loaded and offers another try. It loads nothing itself: a
 * click emits `retry`, and the parent reports progress back through `isLoading`.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellSpinner } from '#pages/kit/spinner';

/**
 * The spinner joins the button's text instead of replacing it, so the button keeps its name while
 * loading. The click stops at the button and doesn't reach handlers further up the page.
 */
@Component({
  selector: 'app-dashboard-error',
  imports: [StrellSpinner, TranslocoPipe],
  template: `
    <div autotest-selector="error-image-container"><img src="assets/error.svg" alt="" width="240" height="200" /></div>
    <h2 role="alert" autotest-selector="error-title">{{ 'RTD.DASHBOARD.ERRORS.LOAD_DASHBOARD' | transloco }}</h2>
    <p autotest-selector="error-subtitle">{{ 'RTD.COMMON.PLEASE_TRY_AGAIN' | transloco }}</p>
    <button
      type="button"
      class="strell-button"
      autotest-selector="try-again-button"
      [class.strell-button_loading]="isLoading()"
      (click)="retry.emit(); $event.stopPropagation()"
    >
      @if (isLoading()) {
        <strell-spinner autotest-selector="try-again-loader" style="color: inherit" [size]="16" />
      }
      {{ 'RTD.COMMON.TRY_AGAIN' | transloco }}
    </button>
  `,
  host: { class: 'strell-empty', 'autotest-selector': 'error-container' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardErrorComponent {
  readonly isLoading = input.required<boolean>();
  /**
   * Carries no value; the parent decides what is loaded again.
   */
  readonly retry = output();
}
