/*
 * Builds the parts of the monitoring around one center and ties their end to the abort signal.
 * Traffic is only created here, and plays nothing until it is started.
 */
import { join } from 'node:path';
import type { Switchboard } from '../calls/switchboard';
import { DashboardStore } from './dashboard-store';
import { Metrics } from './data-sources';
import { Supervisors } from './supervisors';
import { Traffic } from './traffic';

export function createMonitoring(switchboard: Switchboard, userDataFolder: string, ended: AbortSignal) {
  const { center } = switchboard;
  const dashboards = new DashboardStore(join(userDataFolder, 'local-service-dashboards.json'));
  const traffic = new Traffic(switchboard);
  // The dashboards' file is deleted here, so they last no longer than the signal lets them.
  ended.addEventListener('abort', () => {
    traffic.stop();
    dashboards.erase();
  });
  return { dashboards, traffic, metrics: new Metrics(center), supervisors: new Supervisors(center) };
}

export type Monitoring = ReturnType<typeof createMonitoring>;
