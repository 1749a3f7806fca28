import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';

@Component({
  selector: 'app-no-interactions',
  imports: [TranslocoPipe],
  template: `
    <div class="strell-empty" autotest-selector="no-interactions">
      <img src="assets/no-calls.svg" alt="" width="240" height="200" />
      <h3>{{ 'CONTACTCENTER_NEW.MONITORING.QUEUE_INTERACTIONS.NO_CALLS' | transloco }}</h3>
    </div>
  `,
  styles: ':host { display: flex; flex: 1; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoInteractionsComponent {}
