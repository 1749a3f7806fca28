/*
 * Bundles the monitoring routes and the two hub sockets into one area of the service. Pages of the
 * application's origin may call the paths below `monitoringPath`, with the four methods listed;
 * another method needs adding here too.
 */
import type { ServiceArea } from '../../area';
import { applicationOrigin } from '../../http/origins';
import { addAssistRoutes } from './assist';
import { addDashboardRoutes } from './dashboard-routes';
import { metricsHub } from './metrics-hub';
import { queuesHub } from './queues-hub';
import { monitoringPath } from './supervisors';

/** What a supervisor's screens talk to. */
export const monitoringArea: ServiceArea = ({ state }) => ({
  addRoutes(app) {
    addDashboardRoutes(app, state);
    addAssistRoutes(app, state);
  },
  sockets: [metricsHub(state), queuesHub(state)],
  crossOrigin: [{ below: monitoringPath, origin: [applicationOrigin], methods: ['GET', 'POST', 'PUT', 'PATCH'] }],
});
