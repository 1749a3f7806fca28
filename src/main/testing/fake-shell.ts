import { EventEmitter } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, vi } from 'vitest';
import { allRights, grantRights } from '../messaging/sender-rights';
import { disposeAllSubscriptions, installSubscriptionRegistry } from '../subscriptions/subscription-registry';

// For unit tests of services: `vi.mock('#shell', () => import('../testing/fake-shell'))`.

const listeners = new EventEmitter();
const handlers = new Map<string, (...args: unknown[]) => unknown>();
let home = '';

installSubscriptionRegistry();

beforeEach(() => {
  home = mkdtempSync(join(tmpdir(), 'kessa-unit-'));
});

afterEach(() => {
  disposeAllSubscriptions();
  handlers.clear();
  rmSync(home, { recursive: true, force: true, maxRetries: 5 });
});

/** Every folder is one temporary folder, new for each test; the logs lie below it. */
export const app = {
  name: 'Kessa',
  version: '1.2.3',
  shellVersion: '4.5.6',
  locale: 'en-GB',
  platform: 'win32',
  folder: (name: string) => (name === 'logs' ? join(home, name) : home),
};

export const desktop = Object.assign(new EventEmitter(), { idleState: vi.fn() });

export const session = { clearPartition: vi.fn(async (_name: string) => {}) };

export const messages = {
  on: listeners.on.bind(listeners),
  off: listeners.off.bind(listeners),
  handle: handlers.set.bind(handlers),
  emit: (channel: string) => listeners.emit(channel),
  removeAll(channel: string) {
    listeners.removeAllListeners(channel);
    handlers.delete(channel);
  },
};

/** The other end of `messages`, for one sender. */
export const messagesFrom = (sender: () => object) => ({
  send(channel: string, ...args: unknown[]): void {
    listeners.emit(channel, sender(), ...args);
  },
  async invoke(channel: string, ...args: unknown[]): Promise<unknown> {
    const handler = handlers.get(channel);
    if (!handler) throw new Error(`No handler for "${channel}"`);
    return handler(sender(), ...args);
  },
});

export const page = messagesFrom((): object => ({ page }));
grantRights(page, allRights);
