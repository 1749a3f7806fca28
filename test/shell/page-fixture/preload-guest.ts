import { bridge } from '#shell/bridge';

const guestApi = { on: bridge.on, sendToHost: bridge.sendToHost, send: bridge.send, ask: bridge.ask };
export type GuestApi = typeof guestApi;

bridge.publish('guestApi', guestApi);
