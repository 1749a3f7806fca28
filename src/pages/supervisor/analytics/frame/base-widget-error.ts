/*
 * Shows the current widget error as a translated message with a button that tries again. The error
 * comes from the injected BaseWidgetService and brings its own retry action, so this component
 * knows nothing about the cause. Without an error it renders nothing.
 */
import { ChangeDetectionStrategy, Component, ElementRef, inject } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { BaseWidgetService, type WidgetError } from './base-widget-service';

@Component({
  selector: 'app-base-widget-error',
  imports: [TranslocoPipe],
  template: `
    @if (widgetError(); as error) {
      <p class="strell-muted" role="alert" autotest-selector="error-description">{{ error.description | transloco }}</p>
      <button
        type="button"
        class="strell-button strell-button_secondary"
        autotest-selector="try-again-button"
        (click)="retry(error)"
      >
        {{ 'RTD.COMMON.TRY_AGAIN' | transloco }}
      </button>
    }
  `,
  styles: ':host { display: grid; flex: 1; place-content: center; justify-items: center; gap: var(--space-3); }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BaseWidgetErrorComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly widgetError = inject(BaseWidgetService).widgetError;

  /**
   * Focus has to move before the action runs, while the button still exists; otherwise keyboard
   * users would lose their place when it disappears.
   */
  protected retry(error: WidgetError): void {
    // The button gives way to the tile's skeleton.
    this.host.parentElement?.focus();
    error.action();
  }
}
