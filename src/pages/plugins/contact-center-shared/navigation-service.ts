import { Injectable, inject } from '@angular/core';
import { pluginPaths } from '../registry/paths';
import { CORE_API } from '../registry/plugin-context';
import { supervisorPaths } from './supervisor-paths';

/** The agent's route "monitoring" is the queue statistics for whoever comes from a supervisor's screen. */
const supervisorRoutes = { monitoring: [supervisorPaths.queues, 'statistics'] };

@Injectable({ providedIn: 'root' })
export class NavigationService {
  private readonly location = inject(CORE_API).locationService;

  navigateTo(route: keyof typeof supervisorRoutes): void {
    void this.location.navigateToPluginUrl(pluginPaths.contactCenter, ...supervisorRoutes[route]);
  }
}
