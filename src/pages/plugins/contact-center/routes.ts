import type { Routes } from '@angular/router';
import { supervisorPaths } from '../contact-center-shared/supervisor-paths';

const gate = async () => (await import('./supervisor-gate')).SupervisorGate;

export const supervisorRoutes: Routes = [
  {
    path: supervisorPaths.queues,
    loadComponent: gate,
    children: [
      {
        path: '',
        loadComponent: async () =>
          (await import('../contact-center-shared/side-panel/side-panel-layout')).SidePanelLayoutComponent,
        loadChildren: async () => (await import('#pages/supervisor/queues/queues-module')).QueuesModule,
      },
    ],
  },
  {
    path: supervisorPaths.analytics,
    loadComponent: gate,
    loadChildren: async () => (await import('#pages/supervisor/analytics/analytics-module')).AnalyticsModule,
  },
];
