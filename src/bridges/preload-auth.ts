import type { LoginPreloadedApi } from '#shared/channels/preloaded-api';
import { bridge } from '#shell/bridge';
import { getWindowIdsByTitle, windowManagement } from './common/window-management';

bridge.publish('preloadedApi', { windowManagement, getWindowIdsByTitle } satisfies LoginPreloadedApi);
