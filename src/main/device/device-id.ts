import { execFileSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { platform } from 'node:os';
import { join } from 'node:path';
import { newGuid } from '#shared/values/new-guid';
import { app } from '#shell';
import { systemRegistry } from '../registry/system-registry';

export interface DeviceIdResult {
  /** Whether the value is the operating system's own machine id. */
  succeed: boolean;
  /** Absent only when the fallback file failed too. */
  value?: string;
  errorMessage?: string;
  /** Whether the value comes from the fallback file. */
  generated?: boolean;
}

let cached: DeviceIdResult | undefined;

/** Asks the real system, whichever flavour the shell runs. */
function machineIdSync(): string | undefined {
  switch (platform()) {
    case 'win32':
      return systemRegistry.read('HKLM\\SOFTWARE\\Microsoft\\Cryptography', 'MachineGuid');
    case 'darwin': {
      const device = execFileSync('/usr/sbin/ioreg', ['-rd1', '-c', 'IOPlatformExpertDevice'], { encoding: 'utf8' });
      return /IOPlatformUUID(.*)/.exec(device)?.[1];
    }
    default:
      throw new Error(`Detected platfom ${platform()} is not supported`);
  }
}

function fallbackId(reason: string): DeviceIdResult {
  try {
    // Not in the user-data folder, which a switch can move: the id belongs to the computer.
    const file = join(app.folder('appData'), app.name, '.deviceid');
    if (!existsSync(file)) writeFileSync(file, newGuid());
    return { succeed: false, value: readFileSync(file, 'utf8'), errorMessage: reason, generated: true };
  } catch (error) {
    return { succeed: false, errorMessage: (error as Error).message, generated: false };
  }
}

function findDeviceId(): DeviceIdResult {
  try {
    const value = machineIdSync()
      ?.replace(/[="\s]/g, '')
      .toLowerCase();
    return value ? { succeed: true, value } : fallbackId('MachineId value is empty');
  } catch (error) {
    return fallbackId((error as Error).message);
  }
}

/** Worked out once, a failure included. Never throws. */
export function getDeviceId(): DeviceIdResult {
  cached ??= findDeviceId();
  return cached;
}
