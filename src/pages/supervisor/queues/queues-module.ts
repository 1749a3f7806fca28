/*
 * Routes and providers of the queue area: the statistics, and a page per queue behind
 * QueueRouteGuard. The tab settings are gathered here, one multi provider for each kind, and
 * QueueService sorts and filters them. QueuesComponent is the shared parent of both screens and
 * holds the subscriptions that should outlast a switch between them.
 */
import { ChangeDetectionStrategy, Component, inject, NgModule } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterModule, RouterOutlet } from '@angular/router';
import { merge } from 'rxjs';
import { SUPERVISOR_ASSIST_COMPONENT } from '#pages/plugins/contact-center-shared/assist/supervisor-assist-host';
import { ActiveVoiceInteractionsBusinessLogicService } from '#pages/plugins/contact-center-shared/interactions/active-voice-interactions';
import { InteractionsListContextService } from '#pages/plugins/contact-center-shared/interactions/interactions-list-context-service';
import { WaitingVoiceInteractionsBusinessLogicService } from '#pages/plugins/contact-center-shared/interactions/waiting-voice-interactions';
import { PermissionService } from '#pages/plugins/contact-center-shared/permission-service';
import { QueuesStoreService } from '#pages/plugins/contact-center-shared/queues/queues-store-service';
import { SupervisorAssistComponent } from './assist/supervisor-assist';
import { QueueComponent } from './page/queue';
import { QueueRouteGuard } from './page/queue-route-guard';
import { QueueInteractionsSettings, QueueService } from './page/queue-service';
import { QueueStatisticsComponent } from './statistics/queue-statistics';
import {
  createQueueInteractionsVoiceActiveSettings,
  createQueueInteractionsVoiceCallbackSettings,
  createQueueInteractionsVoiceWaitingSettings,
} from './tabs/tab-settings';

/**
 * The router keeps this parent while it exchanges the child in the outlet, so its constructor runs
 * once per visit to the area. The host stretches and may shrink below its content's width, which a
 * flex item does not do by default.
 */
@Component({
  selector: 'app-queues',
  imports: [RouterOutlet],
  template: '<router-outlet />',
  styles: ':host { display: flex; flex: 1; min-width: 0; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QueuesComponent {
  /**
   * The values are ignored; being subscribed is the point. Leaving the area destroys this
   * component and ends both subscriptions.
   */
  constructor() {
    // Keeps them loaded on the way from one screen to the other.
    merge(inject(QueuesStoreService).state$, inject(PermissionService).grants$).pipe(takeUntilDestroyed()).subscribe();
  }
}

/**
 * Order matters among the child routes: 'statistics' has to come before ':queueId', which would
 * otherwise take that word for an id and send it to the guard. The redirect needs the full match,
 * because an empty path is a prefix of every URL. Each tab setting needs `multi: true`, or it
 * would clash with the others under the same token; a new kind of tab is added by one more such
 * entry. `deps` lists what each factory receives as its arguments.
 */
@NgModule({
  imports: [
    RouterModule.forChild([
      {
        path: '',
        component: QueuesComponent,
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'statistics' },
          { path: 'statistics', component: QueueStatisticsComponent },
          { path: ':queueId', component: QueueComponent, canActivate: [QueueRouteGuard] },
        ],
      },
    ]),
  ],
  providers: [
    QueueService,
    QueueRouteGuard,
    InteractionsListContextService,
    { provide: SUPERVISOR_ASSIST_COMPONENT, useValue: SupervisorAssistComponent },
    {
      provide: QueueInteractionsSettings,
      useFactory: createQueueInteractionsVoiceWaitingSettings,
      deps: [WaitingVoiceInteractionsBusinessLogicService],
      multi: true,
    },
    { provide: QueueInteractionsSettings, useFactory: createQueueInteractionsVoiceCallbackSettings, multi: true },
    {
      provide: QueueInteractionsSettings,
      useFactory: createQueueInteractionsVoiceActiveSettings,
      deps: [ActiveVoiceInteractionsBusinessLogicService],
      multi: true,
    },
  ],
})
export class QueuesModule {}
