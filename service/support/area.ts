/*
 * Joins the health checks, the telemetry receivers and the call center's socket into one area.
 */
import type { ServiceArea } from '../area';
import { applicationOrigin } from '../http/origins';
import { addHealthRoutes, callCenterSocket } from './health';
import { addReceiverRoutes } from './receivers';

export const supportArea: ServiceArea = ({ state, provider }) => ({
  addRoutes(app) {
    addHealthRoutes(app, state);
    // The receivers drop the inherited body parsers and add an outage hook, which a separate
    // context keeps away from the health routes.
    app.register(async (own) => addReceiverRoutes(own, state, provider));
  },
  sockets: [callCenterSocket(state.outages)],
  // A beacon always comes with credentials.
  crossOrigin: [{ below: '/telemetry/', origin: applicationOrigin, methods: ['GET', 'POST'], credentials: true }],
});
