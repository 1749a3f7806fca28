import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { closeSync, mkdtempSync, openSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { leaseAddress, localServiceHost } from '#shared/service-api/local-service';
import { reachSocket } from '#shell/private-socket';
import type { ControlName, ControlValues, Outcome } from '../../service/controls/controls';
import { sendControl } from '../../service/controls/send-control';
import { findService } from '../../service/lease';

export const serviceFolder = join(import.meta.dirname, '../../dist/service');

export interface LocalService {
  port: number;
  /** As a browser addresses it. */
  origin: string;
  /** As Node.js addresses it. */
  nodeOrigin: string;
  /** What you leave out takes the control's initial value. Fails when the service refuses. */
  control<Name extends ControlName>(name: Name, values?: ControlValues<Name>): Promise<Outcome>;
}

function serviceAt(port: number): LocalService {
  return {
    port,
    origin: `http://${localServiceHost}:${port}`,
    nodeOrigin: `http://127.0.0.1:${port}`,
    control: (name, values = {}) => sendControl(port, name, values),
  };
}

/** The service of a user-data folder; waits until an application has started it. */
export async function serviceOf(userDataFolder: string): Promise<LocalService> {
  // Not the test runner's waiting: the benchmarks use this too.
  for (const deadline = Date.now() + 60_000; Date.now() < deadline; await delay(50)) {
    const service = await findService(leaseAddress(userDataFolder));
    if (service) return serviceAt(service.port);
  }
  throw new Error(`No local service runs for ${userDataFolder}.`);
}

/**
 * Starts a folder's service without an application, and keeps it until `stop`. An application that is started with
 * that folder uses it, so a test can arrange things beforehand, or keep the port over restarts.
 */
export async function startService(folder?: string): Promise<LocalService & { folder: string; stop(): Promise<void> }> {
  const userDataFolder = folder ?? mkdtempSync(join(tmpdir(), 'kessa-service-'));
  const errors = openSync(join(userDataFolder, 'local-service.log'), 'a');
  const program = spawn(process.execPath, [join(serviceFolder, 'main.js'), userDataFolder], {
    stdio: ['ignore', 'ignore', errors],
  });
  closeSync(errors);
  const ended = once(program, 'exit');
  const service = await serviceOf(userDataFolder);
  const lease = await reachSocket(leaseAddress(userDataFolder));
  return {
    ...service,
    folder: userDataFolder,
    async stop() {
      lease?.destroy();
      program.kill();
      await ended;
      if (!folder) rmSync(userDataFolder, { recursive: true, force: true });
    },
  };
}
