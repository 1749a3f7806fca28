import { appendFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { readIfThere } from '../application/folders';

/** What the launcher leaves to the version that it starts. That may be a newer one, so this never changes. */
export interface Launch {
  /** A sentence for each installed version that was passed over. */
  readonly passedOver: readonly string[];
  /** The application runs, so this start hasn't failed. */
  confirm(): void;
}

export const launchKey = Symbol.for('desktop-shell.launch');

/** A single failure may have another cause than the version: a full disk, or a browser that is just being updated. */
const patience = 3;

/** Inside the version's folder, so that whoever installs it anew replaces this too. A line for each failure in a row. */
const recordIn = (versionFolder: string) => join(versionFolder, 'failed-starts');

export function keepsFailing(versionFolder: string): boolean {
  const failures = readIfThere(recordIn(versionFolder))?.match(/\n/g) ?? [];
  return failures.length >= patience;
}

/** These two run while the application starts or ends, which they must not disturb. */
export function noteFailure(versionFolder: string): void {
  try {
    appendFileSync(recordIn(versionFolder), `${new Date().toISOString()}\n`);
  } catch (error) {
    console.error(`The failed start can't be noted: ${error}`);
  }
}

export function forgetFailures(versionFolder: string): void {
  try {
    rmSync(recordIn(versionFolder), { force: true });
  } catch (error) {
    console.error(`The failed starts can't be forgotten: ${error}`);
  }
}
