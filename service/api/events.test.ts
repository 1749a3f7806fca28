/*
 * Checks over a real loopback socket that a subscriber hears `ready`, then `alive` at once and
 * after each interval. The provider is a stub that accepts whatever token it gets, so only the
 * endpoint's own behaviour counts.
 */
import { once } from 'node:events';
import { afterEach, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { signOfLifeIntervalMs } from '#shared/service-api/events';
import { scopes } from '#shared/service-api/scopes';
import { createAccounts } from '../accounts/accounts';
import { listenOnLoopback } from '../http/loopback';
import { Outages } from '../outages';
import type { LazyProvider } from '../provider/provider';
import { createEventsEndpoint } from './events';

// Runs after a failed test too, so that faked timers don't reach the next one.
afterEach(() => {
  vi.useRealTimers();
});

test('a socket is told that it lives: when it is ready, and again and again', async () => {
  // Only intervals are faked. The polling below and the endpoint's greeting timeout still run on
  // real time.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const access = { account: createAccounts('').user, scopes: new Set([scopes.events]), onRevoked: () => () => {} };
  const provider = async () => ({ accessOf: async () => access });
  const loopback = await listenOnLoopback();
  loopback.serve({ request() {}, upgrade: createEventsEndpoint(new Outages(), provider as unknown as LazyProvider) });

  const socket = new WebSocket(`ws://127.0.0.1:${loopback.port}`);
  const received: string[] = [];
  socket.on('message', (data) => received.push(JSON.parse(String(data)).type));
  await once(socket, 'open');
  socket.send(JSON.stringify({ type: 'authenticate', accessToken: 'token' }));
  // Waiting for both also ensures that the interval exists before the clock is advanced.
  await expect.poll(() => received).toEqual(['ready', 'alive']);
  // Two intervals pass at once and add exactly two signs of life.
  vi.advanceTimersByTime(2 * signOfLifeIntervalMs);
  await expect.poll(() => received).toEqual(['ready', 'alive', 'alive', 'alive']);
  loopback.close();
});
