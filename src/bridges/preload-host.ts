import type { HostPreloadedApi } from '#shared/channels/preloaded-api';
import { bridge } from '#shell/bridge';
import { getApplicationInformation, getMachineInformation, getProcessIds } from './common/information';
import { ipcRenderer } from './common/ipc-renderer';
import { preloadApiLogFactory } from './common/log';
import { getWindowIdsByTitle, windowManagement } from './common/window-management';

bridge.publish('preloadedApi', {
  windowManagement,
  get applicationInformation() {
    return getApplicationInformation();
  },
  get machineInformation() {
    return getMachineInformation();
  },
  get processIds() {
    return getProcessIds();
  },
  getWindowIdsByTitle,
  log: preloadApiLogFactory(),
  ipcRenderer,
} satisfies HostPreloadedApi);
