/*
 * Shows an alert while the monitoring hub's presentation state reports a connection error. The
 * stream becomes a signal, so the template updates under OnPush and the subscription ends with the
 * component.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellIcon } from '#pages/kit/icon';
import { MonitoringHubStatePresentationService } from '#pages/plugins/contact-center-shared/hub/monitoring-hub-state-presentation-service';

@Component({
  selector: 'cca-connection-error',
  imports: [StrellIcon, TranslocoPipe],
  template: `
    @if (isConnectionError()) {
      <p class="strell-notify strell-notify_dangerous" role="alert" autotest-selector="monitoring-connection-error">
        <strell-icon name="warning" />
        {{ 'CONTACTCENTER_NEW.MONITORING.CONNECTION_ERROR' | transloco }}
      </p>
    }
  `,
  styles: 'p { margin: var(--space-4) var(--space-5) 0; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConnectionErrorComponent {
  /**
   * Undefined until the stream first emits, which the template treats like false and shows
   * nothing.
   */
  protected readonly isConnectionError = toSignal(inject(MonitoringHubStatePresentationService).isConnectionError$);
}
