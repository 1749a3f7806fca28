import type { ComponentType } from 'react';
import { MonitoringDashboard } from '../features/dashboard';
import { AgentRoute } from '../model';

/** What stands below the top bar for each route. */
export const views: Partial<Record<AgentRoute, ComponentType>> = {
  [AgentRoute.Statistics]: MonitoringDashboard,
};
