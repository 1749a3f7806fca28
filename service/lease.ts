import { createServer } from 'node:net';
import type { LeaseGreeting } from '#shared/service-api/local-service';
import { holdSocket, reachSocket } from '#shell/private-socket';

/** Long enough for a relaunch to find the service that its predecessor used. */
const graceMs = 3000;

/**
 * Becomes the one service behind a lease address; false when there is one already.
 * Every connection is a lease, and `onAbandoned` runs once there has been none for a moment.
 */
export async function offerLeases(address: string, greeting: LeaseGreeting, onAbandoned: () => void): Promise<boolean> {
  let leases = 0;
  let countdown: NodeJS.Timeout | undefined;
  const countDown = () => {
    // After a busy spell timers run before waiting connections are accepted; let those in first.
    countdown = setTimeout(() => setImmediate(() => leases === 0 && onAbandoned()), graceMs);
  };

  const server = createServer((lease) => {
    leases++;
    clearTimeout(countdown);
    lease.on('error', () => lease.destroy());
    lease.on('close', () => --leases === 0 && countDown());
    lease.resume().write(`${JSON.stringify(greeting)}\n`);
  });

  if (!(await holdSocket(address, server))) return false;
  countDown();
  return true;
}

/** The service behind a lease address, if one runs. Doesn't keep it alive. */
export async function findService(address: string): Promise<LeaseGreeting | undefined> {
  const lease = await reachSocket(address);
  for await (const line of lease ?? []) return JSON.parse(String(line));
  return undefined;
}
