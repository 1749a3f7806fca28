import { ChangeDetectionStrategy, Component } from '@angular/core';
import { NotificationsWindowRoot } from './cards/notifications-window-root';

@Component({
  selector: 'app-root',
  imports: [NotificationsWindowRoot],
  template: '<app-notifications-window-root />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotificationsAppComponent {}
