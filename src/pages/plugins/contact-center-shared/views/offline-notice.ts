/*
 * Shows a fixed notice that there is no connection and fills the room it gets. As an alert, it is
 * announced by screen readers.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { EmptyState } from '../../screens/empty-state';

@Component({
  selector: 'ui-internet-connection-error',
  imports: [EmptyState],
  template: '<app-empty-state role="alert" icon="offline" textKey="CONTACTCENTER_NEW.MONITORING.OFFLINE" />',
  styles: ':host { display: flex; flex: 1; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OfflineNoticeComponent {}
