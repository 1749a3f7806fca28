/*
 * Defines the supervisor's routes in the contact center area and brings the user back to the last
 * one after a visit elsewhere. Leaving the area stores the address in AgentWorkspace; entering it
 * by its bare path takes the address out again and redirects there. The views load lazily behind a
 * shared gate.
 */
import { inject } from '@angular/core';
import { type CanDeactivateFn, type CanMatchFn, Router, type Routes } from '@angular/router';
import { supervisorPaths } from '../contact-center-shared/supervisor-paths';
import { pluginPaths } from '../registry/paths';
import { AgentWorkspace } from './agent-workspace';

const gate = async () => (await import('./supervisor-gate')).SupervisorGate;

const noteView: CanDeactivateFn<unknown> = (_gate, _route, { url }, next) => {
  // A move within the area stores nothing; otherwise its bare address would lead back to the
  // supervisor's view.
  if (!next.url.startsWith(`/main/${pluginPaths.contactCenter}`)) inject(AgentWorkspace).supervisorView = url;
  return true;
};

/** Once: inside the area, its bare address means the agent's own screen. */
const backToView: CanMatchFn = () => {
  const workspace = inject(AgentWorkspace);
  const { supervisorView } = workspace;
  workspace.supervisorView = undefined;
  // A stored address becomes a UrlTree, which redirects. Without one the result is false, and the
  // router tries the next route that fits.
  return supervisorView !== undefined && inject(Router).parseUrl(supervisorView);
};

export const supervisorRoutes: Routes = [
  { path: '', pathMatch: 'full', canMatch: [backToView], children: [] },
  {
    path: supervisorPaths.queues,
    loadComponent: gate,
    canDeactivate: [noteView],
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
    canDeactivate: [noteView],
    loadChildren: async () => (await import('#pages/supervisor/analytics/analytics-module')).AnalyticsModule,
  },
];
