import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { RTD_INTEGRATION_GATEWAY } from './host-gateway/rtd-integration-gateway';
import { RTDIntegrationService } from './host-gateway/rtd-integration-service';
import { RtdLogger } from './rtd-logger';
import { RtdRootComponent } from './screen/rtd-root';
import { RtdSessionScope } from './start/rtd-session-scope';
import { RtdTranslationsService } from './texts/rtd-translations-service';

@Component({
  selector: 'app-analytics-home',
  imports: [NgComponentOutlet],
  template: `
    <div class="rtd-container" autotest-selector="rtd-container">
      @if (scope.services(); as services) {
        <ng-container *ngComponentOutlet="root; environmentInjector: services" />
      }
    </div>
  `,
  styles: ':host, .rtd-container { display: block; width: 100%; height: 100%; min-height: 0; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AnalyticsHomeComponent {
  protected readonly scope = inject(RtdSessionScope);
  protected readonly root = RtdRootComponent;
}

@NgModule({
  imports: [
    RouterModule.forChild([
      {
        path: '',
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'dashboard' },
          { path: 'dashboard', component: AnalyticsHomeComponent },
        ],
      },
    ]),
  ],
  providers: [
    { provide: RTD_INTEGRATION_GATEWAY, useClass: RTDIntegrationService },
    RtdLogger,
    RtdSessionScope,
    RtdTranslationsService,
  ],
})
export class AnalyticsModule {
  constructor() {
    inject(RtdTranslationsService);
  }
}
