import type { PopupPreloadedApi } from '#shared/channels/preloaded-api';
import { bridge } from '#shell/bridge';
import { getProcessIds } from './common/information';
import { ipcRenderer } from './common/ipc-renderer';

const { on, once, send } = ipcRenderer;

bridge.publish('preloadedApi', {
  get processIds() {
    return getProcessIds();
  },
  ipcRenderer: { on, once, send },
} satisfies PopupPreloadedApi);
