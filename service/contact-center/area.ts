/*
 * Assembles the contact center's share of the service: the locator, the backend behind the proxy,
 * the e-mail routes, the hubs with their sockets, and the agent page. The application and the
 * agent page are the two origins that the hubs and the cross-origin rules accept, so both are
 * worked out once and passed on.
 */
import { proxyPrefix } from '#shared/contact-center/proxy';
import type { ServiceArea } from '../area';
import { applicationOrigin } from '../http/origins';
import { callRoutes } from './calls/routes';
import { chatRoutes } from './chats/routes';
import { classificationRoutes } from './classification/routes';
import { summaryRoutes } from './classification/summaries';
import { emailPaths } from './email/requests';
import { addEmailRoutes } from './email/routes';
import { createHubs, hubsPath } from './hubs/routes';
import { addLocatorRoute } from './locator';
import { agentPageOrigin } from './plain-page/portal';
import { plainPageRoutes } from './plain-page/routes';
import { agentPageSite } from './plain-page/site';
import { directoryRoutes } from './proxy/directory';
import { addProxyRoutes } from './proxy/proxy';
import { ownSessionRoutes } from './proxy/session';
import { signInRoutes } from './proxy/sign-in';
import { statisticsRoutes } from './proxy/statistics';

/** All that the backend answers behind the proxy. */
const backendRoutes = [
  ...signInRoutes,
  ...plainPageRoutes,
  ...ownSessionRoutes, // Version, state, activities, personal settings, and its end.
  ...statisticsRoutes,
  ...directoryRoutes,
  ...callRoutes,
  ...classificationRoutes,
  ...summaryRoutes,
  ...chatRoutes,
];

const rememberedRequests = 500;

export const contactCenterArea: ServiceArea = ({ state, provider }) => {
  const pageOrigins = [applicationOrigin, agentPageOrigin(state.origin)];
  const hubs = createHubs(state, pageOrigins);
  return {
    addRoutes(app) {
      addLocatorRoute(app, state, provider);
      // The enclosing scope limits the recording hook to the proxy, e-mail and hub routes; the
      // locator, added outside, is not recorded. Each inner scope in turn keeps its hooks and
      // parsers from the other two.
      app.register(async (backend) => {
        const { requests } = state.contactCenter;
        backend.addHook('onRequest', async ({ method, routeOptions }) => {
          // `push` gives the new length, so the 501st entry removes the oldest. What is kept is
          // the route's pattern, not the address with its actual ids.
          if (requests.push(`${method} ${routeOptions.url}`) > rememberedRequests) requests.shift();
        });
        backend.register(async (proxy) => addProxyRoutes(proxy, backendRoutes, state, provider));
        backend.register(async (own) => addEmailRoutes(own, state));
        backend.register(async (own) => hubs.addRoutes(own));
      });
    },
    sites: [agentPageSite(state)],
    sockets: hubs.sockets,
    crossOrigin: [proxyPrefix, hubsPath, emailPaths.root].map((below) => ({
      below,
      origin: pageOrigins,
      methods: ['GET', 'POST', 'PUT', 'DELETE'],
      credentials: true,
    })),
  };
};
