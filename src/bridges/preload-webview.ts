import type { WebViewPreloadedApi } from '#shared/channels/preloaded-api';
import { bridge } from '#shell/bridge';

bridge.publish('preloadedApi', {
  channel: {
    addEventListener: bridge.on,
    removeEventListener: bridge.off,
    send: (eventName, payload) => bridge.sendToHost(eventName, payload),
  },
} satisfies WebViewPreloadedApi);
