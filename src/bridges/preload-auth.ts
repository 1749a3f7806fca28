import type { LoginPreloadedApi, WindowManagement } from '#shared/channels/preloaded-api';
import { bridge } from '#shell/bridge';
import { getWindowIdsByTitle, windowManagement } from './common/window-management';

/** A command names its window in a record, a query by its only argument. */
function withoutWindowId(argument: unknown): unknown {
  return argument && typeof argument === 'object' ? { ...argument, windowId: undefined } : undefined;
}

// The page comes from the network: it may work its own window, and no other.
const ownWindowManagement = Object.fromEntries(
  Object.entries(windowManagement).map(([name, call]) => [
    name,
    (argument: unknown) => call(withoutWindowId(argument)),
  ]),
) as unknown as WindowManagement;

bridge.publish('preloadedApi', {
  windowManagement: ownWindowManagement,
  getWindowIdsByTitle,
} satisfies LoginPreloadedApi);
