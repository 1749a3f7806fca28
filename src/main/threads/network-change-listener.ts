import { EventEmitter } from 'node:events';
import { networkInterfaces } from 'node:os';
import type { NetworkEvent } from './thread-messages';

export const networkChangedEvent = 'NET:CHANGE';

const pollingIntervalMs = 1000;

/** The addresses of each interface that is up and leads out of this machine. */
function readInterfaces(): Map<string, string> {
  const entries = Object.entries(networkInterfaces()).map(([name, addresses = []]) => {
    const outside = addresses.filter(({ internal }) => !internal).map(({ address }) => address);
    return [name, outside.sort().join()] as const;
  });
  return new Map(entries.filter(([, addresses]) => addresses));
}

/** Reports each interface that comes, goes or gets other addresses. */
export class NetworkChangeListener extends EventEmitter<{ [networkChangedEvent]: [NetworkEvent] }> {
  private timer?: NodeJS.Timeout;

  start(): void {
    let before = readInterfaces();
    this.timer = setInterval(() => {
      const now = readInterfaces();
      for (const interfaceName of new Set([...before.keys(), ...now.keys()])) {
        if (before.get(interfaceName) === now.get(interfaceName)) continue;
        // A move to another network between two looks has cut the connections too.
        if (before.has(interfaceName)) this.emit(networkChangedEvent, { interfaceName, isConnected: false });
        if (now.has(interfaceName)) this.emit(networkChangedEvent, { interfaceName, isConnected: true });
      }
      before = now;
    }, pollingIntervalMs);
  }

  stop(): void {
    clearInterval(this.timer);
  }
}
