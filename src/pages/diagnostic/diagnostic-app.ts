import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ServerListComponent } from './server-list';

@Component({
  selector: 'app-root',
  imports: [ServerListComponent],
  template: '<app-server-list />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DiagnosticAppComponent {}
