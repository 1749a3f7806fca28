/*
 * Builds the top bar of the dashboard: its name, which can be edited, the button for new widgets
 * and the time zone. The name comes from the dashboard service, and a new one goes back to it
 * through `onNameChange`. The editor then waits for the outcome, which this component must hand to
 * it.
 */
import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { map } from 'rxjs';
import { DashboardService, renameFailure } from '../dashboards/dashboard-service';
import { RtdToastService } from '../host-gateway/rtd-toast-service';
import { AddWidgetButtonComponent } from './add-widget-button';
import { DashboardTimezoneComponent } from './dashboard-timezone';
import { InlineInputWithActionsComponent } from './inline-input-with-actions';
import { TextSkeletonComponent } from './text-skeleton';

/**
 * The copy in `dashboard` is an object even when there is no dashboard yet, so the name also
 * depends on `metadata`. The button for widgets depends on `hasFailed` but not on loading.
 */
@Component({
  selector: 'app-dashboard-nav',
  imports: [
    AddWidgetButtonComponent,
    DashboardTimezoneComponent,
    InlineInputWithActionsComponent,
    TextSkeletonComponent,
    TranslocoPipe,
  ],
  template: `
    @if (isLoading()) {
      <app-text-skeleton autotest-selector="dashboard-name-loading" />
    }
    @if (dashboard(); as dashboard) {
      @if (dashboard.metadata && !isLoading()) {
        <app-inline-input-with-actions
          #editor
          [class.has-error]="hasValidationErrors()"
          [labelText]="'RTD.DASHBOARD.NAME' | transloco"
          [value]="dashboard.metadata.title"
          (valueChange)="onNameChange($event, editor)"
          (errorStateChange)="hasValidationErrors.set($event)"
        />
      }
      @if (!hasFailed()) {
        <app-add-widget-button />
      }
    }
    <app-dashboard-timezone [isLoading]="isLoading()" />
  `,
  styleUrl: './dashboard-nav.css',
  host: { class: 'top-panel', '[class.has-validation-errors]': 'hasValidationErrors()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardNavComponent {
  private readonly dashboards = inject(DashboardService);
  private readonly toasts = inject(RtdToastService);

  readonly isLoading = input.required<boolean>();
  readonly hasFailed = input.required<boolean>();

  /** A copy, as a rename changes the record in place. */
  protected readonly dashboard = toSignal(this.dashboards.dashboard$.pipe(map((dashboard) => ({ ...dashboard }))));
  /**
   * Set by the editor's `errorStateChange`; it marks both the editor and the whole bar.
   */
  protected readonly hasValidationErrors = signal(false);

  /**
   * The template passes the editor in, as it stays in its saving state until one of the two calls
   * below. After a failure it shows the old name again, and the typed text is lost with the next
   * edit.
   */
  protected onNameChange(name: string, editor: InlineInputWithActionsComponent): void {
    this.dashboards.updateDashboardName(name).subscribe({
      next: () => editor.finishSuccess(),
      error: () => {
        editor.cancelEditing();
        this.toasts.showErrorToast(renameFailure);
      },
    });
  }
}
