/*
 * Shows the company's time zone in the language of the host, as a full name or, on small screens,
 * as the offset alone. Configuration and language arrive as streams, and the pipe turns them into
 * text.
 */
import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { KessaCcIntegrationService } from '../host-gateway/kessa-cc-integration-service';
import { LocalizeTimezonePipe } from './localize-timezone';
import { TextSkeletonComponent } from './text-skeleton';

/**
 * A width of 1024 still counts as small, 1025 doesn't.
 */
const isSmallScreen = () => window.innerWidth <= 1024;

@Component({
  selector: 'app-dashboard-timezone',
  imports: [LocalizeTimezonePipe, TextSkeletonComponent, TranslocoPipe],
  template: `
    @if (isLoading()) {
      <app-text-skeleton width="308px" />
    } @else {
      @if (!isSmall()) {
        <span class="strell-muted">{{ 'RTD.DASHBOARD.TIMEZONE_LABEL' | transloco }}: </span>
      }
      {{ configuration()?.companyTimeZone ?? '' | localizeTimezone: (isSmall() ? 'offsetOnly' : 'longGeneric') : language() }}
    }
  `,
  host: { class: 'strell-truncate', '(window:resize)': 'measure()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardTimezoneComponent {
  private readonly integration = inject(KessaCcIntegrationService);

  readonly isLoading = input.required<boolean>();

  /**
   * Undefined until the stream emits; the template then passes an empty zone, for which the pipe
   * gives an empty text.
   */
  protected readonly configuration = toSignal(this.integration.configuration$);
  protected readonly language = toSignal(this.integration.language$);
  protected readonly isSmall = signal(isSmallScreen());

  /**
   * Runs on every resize, but the signal notifies its readers only when the width crosses the
   * limit.
   */
  protected measure(): void {
    this.isSmall.set(isSmallScreen());
  }
}
