import { apiArea } from './api/area';
import type { ServiceArea } from './area';
import { connectionCheckSite } from './connection-check/site';
import { contactCenterArea } from './contact-center/area';
import { monitoringArea } from './contact-center/monitoring/area';
import { addLocalizationRoutes } from './localization/routes';
import { meetingsArea } from './meetings/area';
import { portalSite } from './portal/site';
import { addProviderRoutes } from './provider/routes';
import { supportArea } from './support/area';
import { updatesArea } from './updates/area';

/** All that the service answers. An area's data is listed in `state.ts`, its controls in `controls/controls.ts`. */
export const serviceAreas: ServiceArea[] = [
  apiArea,
  updatesArea,
  meetingsArea,
  contactCenterArea,
  monitoringArea,
  supportArea,
  ({ state }) => ({ addRoutes: (app) => addLocalizationRoutes(app, state) }),
  ({ state, provider }) => ({ addRoutes: (app) => addProviderRoutes(app, state, provider) }),
  ({ state }) => ({ sites: [connectionCheckSite(state)] }),
  ({ state, port }) => ({ sites: [portalSite(port, state.outages)] }),
];
