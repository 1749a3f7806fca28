import { bridge } from '#shell/bridge';

let reads = 0;
const api = {
  on: bridge.on,
  once: bridge.once,
  off: bridge.off,
  send: bridge.send,
  invoke: bridge.invoke,
  who: () => bridge.ask('who') as { id: number; pid: number },
  counter: {
    get reads() {
      return ++reads;
    },
  },
};
export type Api = typeof api;

bridge.publish('api', api);
