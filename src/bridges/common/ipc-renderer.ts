import type { IpcRenderer } from '#shared/channels/preloaded-api';
import { channels } from './channels';

/** All channels, but no synchronous query. */
export const ipcRenderer: IpcRenderer = {
  on: (channel, listener) => channels.on(channel, listener),
  off: (channel, listener) => channels.off(channel, listener),
  once: (channel, listener) => channels.once(channel, listener),
  send: (channel, ...args) => channels.send(channel, ...args),
  removeListener: (channel, listener) => channels.off(channel, listener),
  invoke: (channel, ...args) => channels.invoke(channel, ...args),
};
