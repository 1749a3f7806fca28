import { spawn } from 'node:child_process';
import { closeSync, mkdirSync, openSync, realpathSync } from 'node:fs';
import { join } from 'node:path';
import {
  controlPagePath,
  type LeaseGreeting,
  leaseAddress,
  localServiceHost,
  reachWithoutProxy,
} from '#shared/service-api/local-service';
import { reachSocket } from '#shell/private-socket';

const serviceProgram = join(import.meta.dirname, '../service/main.js');

/** A service can end between our finding it and our lease; the next attempt starts a new one. */
const startAttempts = 3;

/** Finds or starts the local service of a user-data folder, and keeps it alive for as long as this process lives. */
export async function ensureLocalService(userDataFolder: string): Promise<LeaseGreeting> {
  reachWithoutProxy(process.env);
  mkdirSync(userDataFolder, { recursive: true });
  const folder = realpathSync(userDataFolder);
  const address = leaseAddress(folder);
  const errorFile = join(folder, 'local-service.log');

  let service = await takeLease(address);
  for (let attempt = 0; !service && attempt < startAttempts; attempt++) {
    const isOurs = await startService(folder, errorFile);
    service = await takeLease(address);
    if (service && isOurs) {
      console.log(`Local service: controls at http://${localServiceHost}:${service.port}${controlPagePath}`);
    }
  }
  if (!service) throw new Error(`The local service did not start. The reason is in ${errorFile}`);
  return service;
}

async function takeLease(address: string): Promise<LeaseGreeting | undefined> {
  const lease = await reachSocket(address);
  if (!lease) return undefined;
  return new Promise((resolve) => {
    lease.once('data', (line) => {
      lease.unref();
      resolve(JSON.parse(String(line)));
    });
    lease.on('close', () => resolve(undefined));
  });
}

/** Resolves with true once the new service listens; with false when it ended, as it does when another was faster. */
function startService(folder: string, errorFile: string): Promise<boolean> {
  // It may outlive this process, so it holds none of our streams.
  const errors = openSync(errorFile, 'a');
  const service = spawn(process.execPath, [serviceProgram, folder], {
    detached: true,
    stdio: ['ignore', 'pipe', errors],
  });
  closeSync(errors);
  return new Promise((resolve, reject) => {
    service.stdout?.once('data', () => {
      service.stdout?.destroy();
      service.unref();
      resolve(true);
    });
    service.on('error', reject).on('close', () => resolve(false));
  });
}
